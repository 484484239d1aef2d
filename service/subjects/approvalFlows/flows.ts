import { type ApprovalerInfos, noApproverFound } from '../../../src/common/endpoints/approval/flow'
import type { World } from '../../machinery/world'
import { type Member, membersOf } from '../members/members'
import { people, type Person } from '../members/people'
import type { ApprovalLevel, Auditor } from '../orders/approvals'

/** A level before anything is submitted: with its approver, with those to choose from, or with nobody. */
export interface PlannedLevel {
  approver?: Member
  candidates?: Member[]
  copiedTo?: Member[]
}

/** By the department that books. An enterprise without an approver approves nothing. */
export function plannedLevels(world: World, member: Member, departmentId = member.departments[0]?.DepartmentId): PlannedLevel[] {
  const colleagues = membersOf(world).all.filter(({ enterprise }) => enterprise === member.enterprise)
  const among = (...persons: Person[]) => colleagues.filter(({ person }) => persons.includes(person))
  const approvers = colleagues.filter(({ customer }) => customer.IsApprover)
  if (!approvers.length) return []

  const fixed = { approver: approvers[0], copiedTo: among(people.privileged) }
  const chosen = { candidates: [...approvers, ...among(people.privileged, people.owner)] }
  const flows: Partial<Record<number, PlannedLevel[]>> = { 12: [chosen, fixed], 13: [chosen, chosen], 14: [], 15: [{}] }
  return flows[departmentId ?? 0] ?? (world.has('approval: one approver on two levels', member.MemberId) ? [fixed, fixed] : [fixed])
}

const asAuditor = ({ person }: Member): Auditor => ({ name: person.name, phone: person.phone })

interface Submitted {
  DepartmentId?: number | string | null
  ApprovalerInfos?: ApprovalerInfos | null
  /** The form has no place for choosing approvers: a level goes to its first candidate. */
  cannotChoose?: boolean
}

/** The levels of an order or a bill that needs approval. Of what was sent only the approvers whom the submitter may choose count. */
export function approvalLevelsFor(world: World, member: Member, sent: Submitted): { levels: ApprovalLevel[] } | { refusal: string } {
  const levels: ApprovalLevel[] = []
  for (const { approver, candidates, copiedTo = [] } of plannedLevels(world, member, Number(sent.DepartmentId) || undefined)) {
    const number = levels.length + 1
    const chosenId = sent.ApprovalerInfos?.TravelApprovalerNotifiers?.find(({ AuditLevel }) => AuditLevel === number)?.AuditorId
    const auditor = approver ?? candidates?.find(({ MemberId }) => sent.cannotChoose || MemberId === chosenId)
    if (!auditor) return { refusal: candidates ? `请选择第（${number}）级审批人` : noApproverFound }
    levels.push({ approver: asAuditor(auditor), copiedTo: copiedTo.map(asAuditor) })
  }
  return { levels }
}
