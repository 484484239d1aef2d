import type { Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'

/** He need not be able to sign in. */
export interface Auditor {
  name: string
  phone: string
}

export interface ApprovalLevel {
  approver: Auditor
  /** They see it without deciding. */
  copiedTo?: Auditor[]
  decision?: { isAgreed: boolean, at: Dayjs }
}

/** An order or a bill on its way past its approvers. */
export interface Approval {
  kind: 'order' | 'bill'
  /** Of the order or the bill. */
  no: string
  /** The product type of an order, the bill type of a bill. */
  type: number
  /** Its `TravelBusinessId`. */
  businessId: string
  submitter: Member
  createdAt: Dayjs
  levels: ApprovalLevel[]
  /** `withdrawn`: revoked, cancelled or expired before the last level decided. */
  state: 'waiting' | 'approved' | 'rejected' | 'withdrawn'
  /** Every decision is refused with this. */
  refusal?: string
  /** Tells the order or the bill the outcome. */
  settle: (isApproved: boolean) => void
}

/** Of an order or a bill with which the world starts. */
export const fixedLevels = (world: World, no: string, levels: ApprovalLevel[] = []) =>
  levels.length === 1 && world.has('approval: one approver on two levels', no) ? [...levels, { ...levels[0]! }] : levels

const sources = new Map<Approval['kind'], (world: World) => Approval[]>()

/** Orders and bills keep their own approvals; this lets the queue see them. */
export function feedApprovals(kind: Approval['kind'], source: (world: World) => Approval[]) {
  sources.set(kind, source)
}

/** The one queue, decided ones included, the newest first. */
export const approvalsOf = (world: World) =>
  [...sources.values()].flatMap(source => source(world)).sort((one, other) => other.createdAt.diff(one.createdAt))

/** The level whose turn it is. */
export const openLevelOf = ({ state, levels }: Approval) => state === 'waiting' ? levels.find(({ decision }) => !decision) : undefined

const is = ({ person, enterprise }: Member, { submitter }: Approval, auditor?: Auditor) =>
  auditor?.phone === person.phone && submitter.enterprise === enterprise

export const waitsFor = (member: Member, approval: Approval) => is(member, approval, openLevelOf(approval)?.approver)
export const wasDecidedBy = (member: Member, approval: Approval) =>
  approval.levels.some(({ approver, decision }) => decision && is(member, approval, approver))
export const isCopiedTo = (member: Member, approval: Approval) =>
  approval.levels.some(({ copiedTo = [] }) => copiedTo.some(auditor => is(member, approval, auditor)))
export const takesPartIn = (member: Member, approval: Approval) =>
  isCopiedTo(member, approval) || approval.levels.some(({ approver }) => is(member, approval, approver))

/** Gives the reason when the decision is not taken. */
export function decide(world: World, member: Member, approval: Approval, isAgreed: boolean): string | undefined {
  const level = openLevelOf(approval)
  if (!level) return '该单据已处理，请刷新后查看'
  if (!waitsFor(member, approval)) return '您不是当前审批人'
  if (approval.refusal) return approval.refusal
  level.decision = { isAgreed, at: world.clock.now() }
  if (isAgreed && openLevelOf(approval)) return
  approval.state = isAgreed ? 'approved' : 'rejected'
  approval.settle(isAgreed)
}
