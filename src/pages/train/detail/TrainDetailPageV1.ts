import { computed, reactive, ref } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { CheckTrainStandard } from '@/common/endpoints/train/booking'
import type { Ticket, TicketMode } from '@/common/endpoints/train/tickets'
import { inform } from '@/common/feedback'
import { isPlatformDistribution } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/common/pageRequests'
import { toWriteOrderPage } from '@/mixins/orderForm/v1/routing'
import { descriptionOf } from '@/mixins/train/display'
import { bookedTrain } from '@/mixins/train/handOver'
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { seatRowsMixin } from '@/mixins/train/older/seatRows'

export function TrainDetailPageV1() {
  const rows = seatRowsMixin()
  /** The `SeatCode` of the row that shows its ways of buying. */
  const unfolded = ref<string>()
  const { submit } = submitMixin()
  const account = ownAccountMixin(ticket =>
    toWriteOrderPage(productTypeConfig.train, 0, open => bookedTrain.give(ticket, open)))

  onLoad(rows.tickets.fetchData)

  function checkStandard({ SeatName }: Ticket) {
    const params = { SeatName, TrainNo: rows.traindetailData.value?.TrainNo, ExternalId: GetSettings().ProcessInstanceId ?? '' }
    return submit(() => $request({ apiName: CheckTrainStandard, params }))
  }

  /** Without a mode it is a grab. A distribution platform knows neither the travel standard nor the grab form. */
  async function book(seat: Ticket, mode?: TicketMode) {
    const isDistributed = !!isPlatformDistribution()
    if (!isDistributed && !await checkStandard(seat)) return
    const ticket = rows.ticketFor(seat, mode?.Type)
    if (!seat.IsGrabed || isDistributed) return account.book(ticket)
    bookedTrain.give(ticket, () => navigateTo('/pages/train/grabbWriteOrder/grabbWriteOrder'))
  }

  return reactive({
    ...rows,
    unfolded: computed(() => unfolded.value ? [unfolded.value] : []),
    toggleSeat: ({ SeatCode }: Ticket) => void (unfolded.value = unfolded.value === SeatCode ? undefined : SeatCode),
    showTip: (seat: Ticket, { Desc }: TicketMode) => inform(descriptionOf(Desc, [seat]).map(({ text }) => text).join('')),
    book,
  })
}
