import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { GetTrainDetail, type Ticket } from '@/common/endpoints/train/tickets'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { changeTicketMixin } from '@/mixins/train/changeTicket'

/** The oldest choice of a seat for a ticket that is changed. */
export function TrainChangeDetailPage() {
  const { DepartStationCode = '', ArriveStationCode = '', DepartDate = '', TrainId = '' } = usePage().query
  const params = { DepartStationCode, ArriveStationCode, DepartDate, TrainId, IsUseDownSleeperPrice: true }
  const opening = openingMixin(async () => (await $request({ apiName: GetTrainDetail, params })).TrainDetailInfo)
  const { changeTo } = changeTicketMixin()

  const train = { DepCode: DepartStationCode, ArrCode: ArriveStationCode, DepDate: DepartDate, TrainId }
  const goToOrderInfo = (seat: Ticket) => changeTo(seat, opening.content.value?.TrainNoInfo?.TrainNo ?? '', train)

  return reactive({ ...opening, goToOrderInfo })
}
