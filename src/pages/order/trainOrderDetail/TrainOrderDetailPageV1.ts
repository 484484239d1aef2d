import { computed, reactive } from 'vue'
import { currentPage, navigateTo, onShow, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { openCustomerService } from '@/common/customerService'
import type { TrainOrderInfo } from '@/common/endpoints/train/order'
import { productTypeConfig } from '@/common/products'
import { shownCosts, ticketCosts } from '@/components/orders/costs'
import { fetchTrainOrder } from '@/mixins/orders/olderOrders'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import type { PassengerButton } from '@/mixins/orders/passengers'
import { isOccupying } from '@/mixins/orders/seatPoll'
import { statusOfFields } from '@/mixins/orders/status'
import { trainOrderMixin } from '@/mixins/orders/trainOrder'
import { bookAgainButton, offersBookAgain, orderDetail1Mixin } from '@/mixins/orders/v1/orderDetail1'
import { grabCounterMixin, isGrabbing, occupyMixin } from './waiting'

const productType = productTypeConfig.train
const refundButton = 604

function statusOf(order: TrainOrderInfo) {
  const status = statusOfFields(order)
  if (offersBookAgain()) return status
  const first = status.buttonList.find(({ Type }) => Number(Type) === bookAgainButton)
  return { ...status, buttonList: status.buttonList.filter(button => button !== first) }
}

function bookAgain() {
  if (inChannel('rebooksOnOlderSearch')) navigateTo('/pages/train/index/index')
  else navigateTo('/pages/product2.0/lineIndex', { productType })
}

/** A train order in the first generation. */
export function TrainOrderDetailPageV1() {
  const frame = usePage()
  const base = orderDetail1Mixin<TrainOrderInfo>({
    productType,
    fetchOrder: fetchTrainOrder,
    statusOf,
    buttons: (): ButtonTable => ({ ...train.buttons, [bookAgainButton]: bookAgain }),
    onLoaded(order): void {
      countAttempts(order)
      setOccupyStatus(order)
    },
  })
  const { resData, orderNo, statusEntity } = base
  const openHelp = () => openCustomerService({ productType })
  const train = trainOrderMixin(base, { openHelp, bookAgain, pollsItself: true, blanksForLinkedOrder: true })
  const { countAttempts, ...counter } = grabCounterMixin()
  // A covered page asks for nothing; it catches up when it is shown again.
  const { setOccupyStatus, account } = occupyMixin(() => currentPage() === frame && base.refresh())
  const isOccupyingSeats = computed(() => isOccupying(statusEntity.value.value))
  onShow(() => isOccupyingSeats.value && base.refresh())

  function personBtnClick(button: PassengerButton) {
    if (Number(button.Type) !== refundButton) return train.shown.personBtnClick(button)
    base.leaveFor('/pages/order3.0/train/returnTicket/index', { SerialNo: orderNo.value, personId: button.passenger.Id })
  }

  return reactive({
    ...base,
    ...train.shown,
    ...counter,
    account,
    isOccupyingSeats,
    isShowRoblHeader: computed(() => !!resData.value && isGrabbing(resData.value)),
    /** It stands in the place of the trains. */
    grabTask: computed(() => {
      const { IsGrabOrder, GrabTicketTask: task } = resData.value ?? {}
      return IsGrabOrder && task?.IsShowGrabTask ? task : undefined
    }),
    personBtnClick,
    toCostDetail: () => shownCosts.give(ticketCosts(resData.value?.CostDetail), () => navigateTo('/components/train/costDetail')),
  })
}
