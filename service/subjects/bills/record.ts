import type { Dayjs } from 'dayjs'
import type { BillRow, Coded } from '../../../src/common/endpoints/bills/bills'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import type { Approval } from '../orders/approvals'

/** What each bill type keeps of its own. A type adds itself by `declare module`, and calls `defineBill`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface BillDetails {}
export type BillType = keyof BillDetails

export type BillState = 'approving' | 'approved' | 'rejected' | 'revoked'

/** The one record behind both expense modules. */
export interface BillOf<Type extends BillType> {
  type: Type
  no: string
  owner: Member
  remark: string
  department: { DepartmentId: number, DepartmentName: string }
  /** Yuan; 0 for a travel application. */
  amount: number
  images: string[]
  state: BillState
  /** Why it was rejected or revoked. */
  reason?: string
  createdAt: Dayjs
  updatedAt: Dayjs
  /** None when nobody had to approve it. */
  approval?: Approval
  details: BillDetails[Type]
}
export type Bill<Type extends BillType = BillType> = { [Each in Type]: BillOf<Each> }[Type]

export interface BillKind<Type extends BillType> {
  name: string
  /** The letters before its number. */
  prefix: string
  /** Its `BigBillType`: 1 applications, 2 claims, 3 loans */
  group?: number
  /** Its own fields of a row, in the bill lists and in the approver's inbox. */
  row: (bill: BillOf<Type>) => Partial<BillRow>
  /** Its status once approved, if that is more than "approved". */
  approvedStatus?: (bill: BillOf<Type>) => Coded
  /** Once approved it is still under way, and its owner may still revoke it. */
  isUnderWay?: (bill: BillOf<Type>) => boolean
  /** Why the owner's revocation is refused. */
  revokeRefusal?: (bill: BillOf<Type>, reason?: string) => string | undefined
  /** Runs when it is submitted, and at every change of its state. */
  onMove?: (bill: BillOf<Type>, world: World) => void
}

const kinds = new Map<BillType, unknown>()

export function defineBill<Type extends BillType>(type: Type, kind: BillKind<Type>) {
  kinds.set(type, kind)
}
export const kindOf = (type: BillType) => kinds.get(type) as BillKind<BillType>

const statuses = {
  approving: { Key: 0, Value: '审批中' },
  rejected: { Key: 1, Value: '已驳回' },
  approved: { Key: 2, Value: '审批通过' },
  revoked: { Key: 10, Value: '已撤销' },
}

export const statusOf = (bill: Bill): Coded =>
  (bill.state === 'approved' && kindOf(bill.type).approvedStatus?.(bill)) || statuses[bill.state]

/** Neither rejected nor revoked: what it claims or pays back counts. */
export const stands = ({ state }: Pick<Bill, 'state'>) => state === 'approving' || state === 'approved'

export const isUnfinished = (bill: Bill) => bill.state === 'approving' || (stands(bill) && !!kindOf(bill.type).isUnderWay?.(bill))
