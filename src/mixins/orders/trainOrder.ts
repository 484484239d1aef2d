import { computed, ref, type Ref, watch } from 'vue'
import { navigateTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { asDay, dateHelper } from '@/common/calendar/date'
import { searchDay } from '@/common/calendar/searchDates'
import type { OrderButton } from '@/common/endpoints/orders/detail'
import { CancelTrainOrder, type TrainOrderFacts, type TrainOrderStatus } from '@/common/endpoints/train/order'
import { agrees, inform, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, searchAnew } from '@/common/settings'
import { stationPlace } from '@/mixins/search/trainRoute'
import { railAdvice } from '@/mixins/train/rail/handOver'
import type { ButtonTable, orderPageMixin } from './orderPage'
import { type PassengerButton, setTrainItem } from './passengers'
import { isOccupying, seatPollMixin } from './seatPoll'
import { filler } from './status'

type OrderPage = Omit<ReturnType<typeof orderPageMixin>, 'resData'> & { resData: Readonly<Ref<TrainOrderFacts | undefined>> }

interface Own {
  openHelp: () => unknown
  /** Opens the search; the DingTalk channel has its own. */
  bookAgain: (isPrivate: 0 | 1) => unknown
  /** While a passenger's linked order loads, the page shows its skeleton. */
  blanksForLinkedOrder?: boolean
  /** For the list, when the missing leg is booked. */
  supplementQuery?: () => Record<string, string>
  /** The page watches the wait for the seats in its own way. */
  pollsItself?: boolean
  hasChanged?: (status: TrainOrderStatus) => boolean
}

const productType = productTypeConfig.train
/** `IsNewTrain` */
const oldTrain = 2
const changeOnlyOnce = '根据铁道部规定：一张车票只可改签一次；如需变更行程，请办理退票后重新购票。'

/** What the pages of a train order share: its trains, the wait for the seats, its buttons and its passengers'. */
export function trainOrderMixin(page: OrderPage, own: Own) {
  const { resData, orderNo, statusEntity } = page
  const trains = computed(() => setTrainItem(resData.value?.TrainList))
  /** After a change the old train stands before the new one. */
  const firstTrain = computed(() => trains.value.trainList.find(({ IsNewTrain }) => IsNewTrain !== oldTrain)?.TrainInfo)
  const isSwitching = ref(false)
  /** The service's clock at its last reply. */
  let systemTime = ''

  const poll = seatPollMixin({
    orderNo: () => orderNo.value,
    reload: page.getOrderDetail,
    hasChanged(status) {
      systemTime = status.SystemTime
      return !!own.hasChanged?.(status)
    },
  })
  watch(resData, (order = {}) => {
    systemTime = order.SystemTime ?? ''
    if (!own.pollsItself && isOccupying(statusEntity.value.value)) poll.start(order)
    else poll.stop()
  }, { flush: 'sync' })

  async function viewOtherTrip(Link: string) {
    isSwitching.value = true
    await page.showOrder({ ...filler, Link: String(Link) })
    isSwitching.value = false
  }

  /** A button that asks first. */
  const cancelling = (question: string, send: (no: string) => Promise<unknown>, doneText = '') => async (button: OrderButton) => {
    if (await page.confirm(button, button.DescText || question)) await page.act(() => send(button.Link), doneText)
  }

  function bookAgain() {
    if (inChannel('rebooksOnOlderSearch')) navigateTo('/pages/product2.0/lineIndex', { productType })
    else own.bookAgain(Number(statusEntity.value.isTravelBussiness) === 1 ? 0 : 1)
  }

  const verify = (query = {}) => ({ Link }: OrderButton) => {
    railAdvice.give(Link.split('$$'), () => page.leaveFor('/pages/train/modifyVerification/modifyVerification', query))
  }

  function bookMissingLeg() {
    if (!firstTrain.value) return
    const { DepartStationName, DepartStationCode, ArriveStationName, ArriveStationCode, DepartTime } = firstTrain.value
    const query = { orderNo: resData.value?.OtherTrip?.OrderSerialNo ?? '', showTrainTabs: 'false', ...own.supplementQuery?.() }
    // For the list alone: behind it he finds his own search again.
    searchAnew()
    page.leaveFor('/pages/product2.0/train/list/list', query)
    changeSettings({
      tapDepat: stationPlace(DepartStationName, DepartStationCode),
      tapArrive: stationPlace(ArriveStationName, ArriveStationCode),
      DepartDateTrainJson: searchDay(asDay(DepartTime)),
    })
  }

  const changeDate = (SerialNo: string, personId: number | string = '') =>
    page.leaveFor('/pages/order3.0/train/modifyDate/index', { SerialNo, personId })

  const hasLeft = (time: string) => dateHelper.getTimeDiffByEndTime(dateHelper.initCurrentTime(), time, 'second') < 0
  /** Who has missed his connection returns the ticket for its second train. */
  function nextDeparture() {
    const times = trains.value.trainList.filter(({ IsNewTrain }) => IsNewTrain !== oldTrain).map(({ TrainInfo }) => TrainInfo.DepartTime)
    return times.find(time => !hasLeft(time)) ?? times[0] ?? ''
  }

  async function refund({ passenger }: PassengerButton) {
    const { RefundTicketTime = 0, RefundTicketTips = '' } = resData.value ?? {}
    const departs = nextDeparture()
    const minutesLeft = dateHelper.getTimeDiffByEndTime(systemTime, departs, 'minute')
    const isLate = minutesLeft > 0 && minutesLeft <= RefundTicketTime
    if (isLate && !await agrees(RefundTicketTips, '继续退票', '知道了')) return
    if (hasLeft(departs)) return Toast('列车已发车，12306不支持退订')
    page.leaveFor('/pages/order3.0/train/returnTicket/index', { SerialNo: orderNo.value, personId: passenger.Id })
  }

  const cancel = (OrderSerialNo: string) => $request({ apiName: CancelTrainOrder, params: { OrderSerialNo } })

  const buttons: ButtonTable = {
    6: cancelling('确认取消订单?', cancel, '取消成功'),
    100: page.pay,
    200: () => own.openHelp(),
    304: bookAgain,
    607: ({ DescText }) => inform(DescText || '占座中的订单不可取消，如需帮助请联系客服为您服务。', '确定'),
    610: verify(),
    612: verify({ needPhone: 1 }),
    613: page.revoke,
    617: bookMissingLeg,
  }
  const passengerButtons: ButtonTable<PassengerButton> = {
    5: button => own.blanksForLinkedOrder ? viewOtherTrip(button.Link) : page.showOrder(button),
    304: () => inform(changeOnlyOnce, '确定'),
    603: ({ passenger }) => changeDate(orderNo.value, passenger.Id),
    604: refund,
    607: ({ DescText }) => Toast(DescText),
  }

  return {
    buttons,
    cancelling,
    changeDate,
    firstTrain,
    stopPoll: poll.stop,
    /** For the page's record. */
    shown: {
      trains,
      progressAccount: poll.progressAccount,
      isLoaded: computed(() => page.isLoaded.value && !isSwitching.value),
      viewOtherTrip,
      personBtnClick: (button: PassengerButton) => passengerButtons[Number(button.Type)]?.(button),
    },
  }
}
