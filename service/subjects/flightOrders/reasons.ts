import { type ReasonType, voluntary } from '../../../src/common/endpoints/flight/changeAndRefund'
import type { FlightOrder, Operation } from './tickets'

const byAirline = { Code: '2', Description: '因航班延误或取消' }
const illness = '3'

export const reasonTypes: Record<Operation, ReasonType[]> = {
  change: [
    { Code: String(voluntary.change), Description: '行程有变，自愿改签' },
    {
      ...byAirline,
      IsConfirm: true,
      Msg: '航空公司将核实航变情况，若航班未延误或取消，将按自愿改签收费。',
      IsPoP: true,
      RefundTips: '因航变改签只能办理一次，再次改签将按自愿改签收费。',
    },
  ],
  refund: [
    { Code: String(voluntary.refund), Description: '行程有变，自愿退票' },
    byAirline,
    { Code: illness, Description: '因病无法乘机', IsNeedUploadProof: true },
  ],
}

export const ownReasons = [
  { ReasonId: 151, Reason: '会议时间调整' },
  { ReasonId: 152, Reason: '客户行程变更' },
  { ReasonId: 142, Reason: '其他原因' },
]

export const reasonTypeOf = (operation: Operation, code: unknown) => reasonTypes[operation].find(({ Code }) => Code === String(code))

/** The airline charges nothing when it has changed the flight itself, or against a doctor's note. */
export const isFree = ({ details }: FlightOrder, { Code }: ReasonType) => Code === illness || (Code === byAirline.Code && !!details.notice)

/** An enterprise wants to know why somebody gives up a flight of his own accord. */
export const needsReason = ({ business }: FlightOrder, operation: Operation, { Code }: ReasonType) =>
  !!business && Code === String(voluntary[operation])
