import { reactive } from 'vue'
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
import { ownAccountMixin } from '@/mixins/train/older/ownAccount'
import { seatRowsMixin } from '@/mixins/train/older/seatRows'

export function TrainDetailPageV1() {
  const rows = seatRowsMixin()
  const { unfolded } = rows
  const { submit } = submitMixin()
  const { handle12306Login } = ownAccountMixin(() => toWriteOrderPage(productTypeConfig.train))

  onLoad(rows.getTrainDetail)

  function checkStandard({ SeatName }: Ticket) {
    const params = { SeatName, TrainNo: rows.traindetailData.value?.TrainNo, ExternalId: GetSettings().ProcessInstanceId ?? '' }
    return submit(() => $request({ apiName: CheckTrainStandard, params }))
  }

  /** Without a mode it is a grab. A distribution platform knows neither the travel standard nor the grab form. */
  async function book(seat: Ticket, mode?: TicketMode) {
    const isDistributed = !!isPlatformDistribution()
    if (!isDistributed && !await checkStandard(seat)) return
    rows.handOver(seat, mode?.Type)
    if (seat.IsGrabed && !isDistributed) navigateTo('/pages/train/grabbWriteOrder/grabbWriteOrder')
    else await handle12306Login(mode?.Type)
  }

  return reactive({
    ...rows,
    toggleSeat: ({ SeatCode }: Ticket) => void (unfolded.value = unfolded.value.includes(SeatCode) ? [] : [SeatCode]),
    showTip: (seat: Ticket, { Desc }: TicketMode) => inform(descriptionOf(Desc, [seat]).map(({ text }) => text).join('')),
    book,
  })
}
