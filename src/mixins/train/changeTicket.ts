import { CheckTrainStandard } from '@/common/endpoints/train/booking'
import type { Ticket } from '@/common/endpoints/train/tickets'
import { $request } from '@/common/request'
import { pick } from '@/common/utils/pick'
import { submitMixin } from '@/mixins/common/pageRequests'
import { type ChangeApprovalFlags, type NewTicket, toChangeApplication, trainChange } from './handOver'

/** The choice of the seat to which a booked ticket is to be changed. */
export function changeTicketMixin() {
  const { submit } = submitMixin()
  const change = trainChange.take()

  async function changeTo(seat: Ticket, TrainNo: string, train: Pick<NewTicket, 'DepCode' | 'ArrCode' | 'DepDate' | 'TrainId'>) {
    if (seat.TicketCount <= 0) return
    let flags: ChangeApprovalFlags = {}
    const isChecked = await submit(async () => {
      const reply = await $request({ apiName: CheckTrainStandard, params: { SeatName: seat.SeatName, TrainNo } })
      flags = pick(reply, ['IsUseZorvelApproval', 'BookOverIsNeedApprovalFlow', 'BookNotOverIsNeedApprovalFlow'])
    })
    if (isChecked) toChangeApplication({ ...change, newTicket: { SeatCode: seat.SeatCode, ...train, ...flags } })
  }

  return { changeTo }
}
