/*
 * Tells the booking form which approvers an order will pass, by translating the planned levels. A
 * level with candidates is left for the member to choose, one with an approver is fixed, and one
 * with neither says that nobody was found.
 */
import { type ApprovalLevel, GetMyApprovaler, noApproverFound, selfSelected } from '../../../src/common/endpoints/approval/flow'
import { answer, ok } from '../../machinery/answer'
import { plannedLevels } from './flows'

/**
 * Without names the list itself is empty, rather than holding an entry without notifiers.
 */
const copies = (names: string[]) => names.length ? [{ Notifiers: names.map(AuditorName => ({ AuditorName })) }] : []

answer(GetMyApprovaler, ({ DepartmentId }, { world, member }) => {
  const planned = plannedLevels(world, member, Number(DepartmentId))
  // Levels count from 1, and `approvalLevelsFor` looks up the member's choice by the same number.
  const levels = planned.map(({ approver, candidates, copiedTo = [] }, index): ApprovalLevel => ({
    AuditLevel: index + 1,
    ApprovalType: candidates ? '自选审批人' : '部门主管',
    ApprovalTypeConfig: candidates ? selfSelected : 1,
    ApprovalerSelfSelectConfig: candidates && { SelectExtents: candidates.map(({ MemberId }) => ({ CustomerId: MemberId })) },
    AuditorId: approver?.MemberId ?? '',
    AuditorName: approver?.person.name ?? (candidates ? '' : noApproverFound),
    AuditorMobile: approver?.person.phone ?? '',
    TravelNotifiers: copies(copiedTo.map(({ person }) => person.name)),
  }))
  // 1 when there is at least one level, 0 when nothing needs approval.
  return ok({ AuditType: Number(levels.length > 0), TravelApprovalerNotifiers: levels })
})
