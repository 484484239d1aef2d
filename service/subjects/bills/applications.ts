import dayjs from 'dayjs'
import { ConfirmTravel } from '../../../src/common/endpoints/bills/bills'
import {
  type BillCostCenter,
  type BillTrip,
  type ConsumptionLine,
  GetDailyApplyBillDetail,
  GetTravelApplyBillDetail,
  GetTravelApplyExpenseDetail,
  type Peer,
  type TravelDetail,
} from '../../../src/common/endpoints/bills/details'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { sumOf } from '../accountBook/store'
import { applicationsOf, applicationWithId } from '../applications/applications'
import { ownBill } from './bills'
import { type Bill, defineBill, stands } from './record'
import { answerClassicDetail, answerNewDetail, noSuchBill } from './views'

interface Advance {
  /** Money that was paid out with the application, and what claims have taken off it; only those that stand count. */
  advance?: { yuan: number, writeOffs: { by: Bill, yuan: number }[] }
}

declare module './record' {
  interface BillDetails {
    1: Advance & {
      trips: BillTrip[]
      peers: Peer[]
      costCenter?: BillCostCenter
      project?: TravelDetail['ProjectInfo']
      invoiceTitle?: string
      budgetDepartment?: { DepartmentId: number, DepartmentName: string }
      /** The owner has confirmed that he made the trip. */
      isConfirmed?: boolean
      /** Many members share it, so none of them can end it. */
      isShared?: boolean
    }
    2: Advance & { lines: ConsumptionLine[], costCenter?: BillCostCenter }
  }
}

export const vehicleNames: Record<number, string> = { 1: '飞机', 2: '火车', 3: '其他', 4: '自驾' }
const roundTrip = 2

/** The parts of a date and time come with and without leading zeros. */
const dayOf = (time: string) => dayjs(time).format('YYYY-MM-DD')

export const advanceLeft = ({ details: { advance } }: Bill<1 | 2>) =>
  sumOf([advance?.yuan, ...(advance?.writeOffs ?? []).filter(({ by }) => stands(by)).map(({ yuan }) => -yuan)])

const linkFields = (bill: Bill<1 | 2>) => {
  const { CostCenter, CostCenterId, CostCenterType } = bill.details.costCenter ?? {}
  return {
    ApplyCostCenter: CostCenter,
    ApplyCostCenterId: CostCenterId,
    ApplyCostCenterType: CostCenterType,
    NotWriteOffAmount: advanceLeft(bill),
  }
}

function travelDaysOf(trips: BillTrip[]) {
  const days = trips.flatMap(({ StartDate, EndDate }) => [dayOf(StartDate), dayOf(EndDate)]).sort()
  return dayjs(days.at(-1)).diff(days[0], 'day') + 1
}

/** The booking forms offer it from its approval until it is revoked or confirmed. */
function offerForBooking({ no, state, owner, remark, createdAt, details }: Bill<1>, world: World) {
  const application = applicationWithId(world, no)
  if (application) application.state = state === 'revoked' ? 'revoked' : 'done'
  else if (state === 'approved') {
    applicationsOf(world).unshift({
      no,
      state,
      createdAt,
      reason: remark,
      travellers: [{ CustomerId: owner.MemberId, Name: owner.person.name }],
      companions: details.peers.map(({ PeerName }) => PeerName).join('、'),
      costCenter: details.costCenter?.CostCenter,
      trips: details.trips.map(trip => ({
        from: trip.DepartCity || trip.Depart || '',
        to: trip.ArriveCity || trip.Destination || '',
        start: dayOf(trip.StartDate),
        end: dayOf(trip.EndDate),
        vehicle: vehicleNames[trip.VehicleType] ?? '',
        isReturn: trip.TripRoundType === roundTrip,
      })),
    })
  }
}

// The new module's page has no field for a reason.
const needsRevokeReason = ({ state, owner }: Bill<1>) => state === 'approved' && !owner.enterprise.index.IsUserNewExpense
const awaitsConfirmation = ({ state, details }: Bill<1>) => state === 'approved' && !details.isConfirmed && !details.isShared

defineBill(1, {
  name: '差旅申请单',
  prefix: 'SQ',
  group: 1,
  row: bill => ({ TravelDays: travelDaysOf(bill.details.trips), ...linkFields(bill) }),
  approvedStatus: ({ details }) => details.isConfirmed ? { Key: 9, Value: '已完成' } : { Key: 2, Value: '审批通过' },
  isUnderWay: ({ details }) => !details.isConfirmed,
  revokeRefusal(bill, reason) {
    if (bill.details.isShared) return '该出差单已用于预订，不能撤销'
    return needsRevokeReason(bill) && !reason ? '请输入撤销原因' : undefined
  },
  onMove: offerForBooking,
})

function travelFields(bill: Bill<1>) {
  const { trips, peers, costCenter, project, invoiceTitle, budgetDepartment } = bill.details
  return {
    ...costCenter,
    Travels: trips.map(trip => ({
      ...trip,
      VehicleTypeName: vehicleNames[trip.VehicleType],
      TripRoundTypeName: trip.TripRoundType === roundTrip ? '往返' : '单程',
    })),
    PeerList: peers,
    ProjectInfo: project,
    InvoiceTitle: invoiceTitle,
    IsShowBudgetDepartment: !!budgetDepartment,
    BudgetDepartmentId: budgetDepartment?.DepartmentId,
    BudgetDepartmentName: budgetDepartment?.DepartmentName,
    ...bill.details.isShared && { CanRevoke: false },
  }
}
answerClassicDetail(GetTravelApplyBillDetail, [1], bill => ({
  ...travelFields(bill),
  IsApplyBillApprovalProcess: !!bill.approval,
  IsNeedRevokeReason: needsRevokeReason(bill),
  IsConfirmTravel: awaitsConfirmation(bill),
}))
answerNewDetail(GetTravelApplyExpenseDetail, [1], travelFields, 'UpdatDate')

answer(ConfirmTravel, ({ BillSerialNo }, { world, member }) => {
  const bill = ownBill(world, member, BillSerialNo, 1)
  if (!bill) return refuse(noSuchBill)
  if (!awaitsConfirmation(bill)) return refuse('当前状态的出差单不能确认')
  bill.details.isConfirmed = true
  offerForBooking(bill, world)
  return ok()
})

defineBill(2, {
  name: '日常申请单',
  prefix: 'RC',
  group: 1,
  row: bill => ({ ConsumptionAmount: bill.amount, ...linkFields(bill) }),
})

answerClassicDetail(GetDailyApplyBillDetail, [2], ({ amount, details }) =>
  ({ ...details.costCenter, ConsumptionAmount: amount, ConsumptionDetails: details.lines }))
