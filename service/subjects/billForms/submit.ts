import type { ChargedCenter, NewBill } from '../../../src/common/endpoints/bills/create'
import { ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { approvalLevelsFor, plannedLevels } from '../approvalFlows/flows'
import { addBill, type BillDraft } from '../bills/bills'
import type { BillOf, BillType } from '../bills/record'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'

export interface Caller {
  world: World
  member: Member
}

/** A created bill, or why there is none. */
export type Outcome<Type extends BillType = BillType> = BillOf<Type> | string

/** Where the form sends no approvers, a level that is the submitter's to choose gets its first candidate. */
const firstCandidates = ({ world, member }: Caller, departmentId: number) => ({
  TravelApprovalerNotifiers: plannedLevels(world, member, departmentId)
    .map(({ candidates }, index) => ({ AuditLevel: index + 1, AuditorId: candidates?.[0]?.MemberId })),
})

/** Checks what every bill has, finds its approvers and stores it. */
export function submitBill<Type extends BillType>(
  caller: Caller,
  { Remark, DepartmentId, ApprovalerInfos }: NewBill,
  draft: Pick<BillDraft<Type>, 'type' | 'details' | 'amount' | 'images'>,
): Outcome<Type> {
  const { world, member } = caller
  if (!Remark?.trim()) return '请填写描述'
  const department = departmentsOf(member.enterprise).find(one => one.DepartmentId === Number(DepartmentId))
  if (!department) return '所在部门不存在'
  const approvers = ApprovalerInfos ?? firstCandidates(caller, department.DepartmentId)
  const flow = approvalLevelsFor(world, member, { DepartmentId, ApprovalerInfos: approvers })
  return 'refusal' in flow ? flow.refusal : addBill(world, { ...draft, owner: member, remark: Remark, department, levels: flow.levels })
}

export const classicReply = (bill: { no: string } | string) =>
  typeof bill === 'string' ? refuse(bill) : okFields({ Result: { BillSerialNo: bill.no } })
export const newReply = (bill: { no: string } | string) => typeof bill === 'string' ? refuse(bill) : ok({ SerialNo: bill.no })

/** Yuan with two decimals at most. Only red invoices bring some below 0. */
export const isAmount = (amount: string | number, isRed = false) =>
  /^\d{1,9}(\.\d{0,2})?$/.test(String(amount).replace(isRed ? /^-/ : '', ''))
export const wrongAmount = '金额不正确'

export const asKept = ({ CostCenterId, CostCenterName, CostCenterType }: ChargedCenter) =>
  CostCenterId ? { CostCenter: CostCenterName, CostCenterId, CostCenterType } : undefined
