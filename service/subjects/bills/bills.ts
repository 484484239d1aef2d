import { type World, worldPart } from '../../machinery/world'
import type { Member } from '../members/members'
import { type ApprovalLevel, feedApprovals, fixedLevels, takesPartIn } from '../orders/approvals'
import { type Bill, type BillOf, type BillState, type BillType, kindOf } from './record'

type Optional = 'department' | 'amount' | 'images'
export type BillDraft<Type extends BillType> = Pick<BillOf<Type>, 'type' | 'owner' | 'remark' | 'details'>
  & Partial<Pick<BillOf<Type>, Optional>>
  /** From `approvalLevelsFor`. Without any the bill is approved at once. */
  & { levels?: ApprovalLevel[] }

type FixedDraft<Type extends BillType> = BillDraft<Type> & Partial<Pick<BillOf<Type>, 'state' | 'reason' | 'createdAt'>>
export type FixBill = <Type extends BillType>(no: string, draft: FixedDraft<Type>) => BillOf<Type>

const approvalStates = { approving: 'waiting', approved: 'approved', rejected: 'rejected', revoked: 'withdrawn' } as const

function made<Type extends BillType>(world: World, no: string, { levels = [], ...draft }: FixedDraft<Type>): BillOf<Type> {
  const { type, owner, createdAt = world.clock.now(), state = levels.length ? 'approving' : 'approved' } = draft
  const updatedAt = levels.at(-1)?.decision?.at ?? createdAt
  const bill: BillOf<Type> = { department: owner.departments[0]!, amount: 0, images: [], ...draft, no, state, createdAt, updatedAt }
  if (levels.length) {
    const settle = (isApproved: boolean) => moveBill(world, bill as Bill, isApproved ? 'approved' : 'rejected')
    const businessId = `TB${no}`
    bill.approval = { kind: 'bill', no, type, businessId, submitter: owner, createdAt, levels, state: approvalStates[state], settle }
  }
  return bill
}

const fixtures = new Map<string, (fix: FixBill, world: World) => void>()

/** Declares bills with which every world starts; no `onMove` runs for them. `subject` names the group. */
export function fixedBills(subject: string, make: (fix: FixBill, world: World) => void) {
  fixtures.set(subject, make)
}

/** The newest first. */
export const billsOf = worldPart((world) => {
  const bills: Bill[] = []
  const fix: FixBill = (no, draft) => {
    const bill = made(world, no, { ...draft, levels: fixedLevels(world, no, draft.levels) })
    bills.push(bill as Bill)
    return bill
  }
  for (const make of fixtures.values()) make(fix, world)
  return bills.sort((one, other) => other.createdAt.diff(one.createdAt))
})

feedApprovals('bill', world => billsOf(world).flatMap(({ approval }) => approval ?? []))

const serialsOf = worldPart(() => ({ last: 1000 }))

export function addBill<Type extends BillType>(world: World, draft: BillDraft<Type>): BillOf<Type> {
  const kind = kindOf(draft.type)
  const bill = made(world, `${kind.prefix}${world.clock.now().year()}${++serialsOf(world).last}`, draft)
  billsOf(world).unshift(bill as Bill)
  kind.onMove?.(bill, world)
  return bill
}

export function moveBill(world: World, bill: Bill, state: BillState) {
  Object.assign(bill, { state, updatedAt: world.clock.now() })
  if (bill.approval?.state === 'waiting') bill.approval.state = approvalStates[state]
  kindOf(bill.type).onMove?.(bill, world)
}

const isOfType = <Type extends BillType>(types: Type[]) => (bill: Bill): bill is Bill & Bill<Type> =>
  !types.length || types.includes(bill.type as Type)

/** His bills of these types; all of them when none is named. */
export const ownBills = <Type extends BillType = BillType>(world: World, member: Member, ...types: Type[]): Bill<Type>[] =>
  billsOf(world).filter(isOfType(types)).filter(({ owner }) => owner === member)

export const ownBill = <Type extends BillType = BillType>(world: World, member: Member, no: string, ...types: Type[]) =>
  ownBills(world, member, ...types).find(bill => bill.no === no)

/** His own, or one that he is asked about. Approvers also see the bills to which a claim refers. */
export function visibleBill<Type extends BillType = BillType>(world: World, member: Member, no: string, ...types: Type[]) {
  const mayRead = ({ owner, approval }: Bill) =>
    owner.enterprise === member.enterprise && (member.customer.IsApprover || (approval && takesPartIn(member, approval)))
  const others: Bill<Type>[] = billsOf(world).filter(isOfType(types)).filter(bill => bill.no === no && mayRead(bill))
  return ownBill(world, member, no, ...types) ?? others[0]
}
