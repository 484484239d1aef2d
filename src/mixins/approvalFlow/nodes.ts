import type { ApprovalLevel } from '@/common/endpoints/approval/flow'

const approver = 1
const copiedTo = 2

/** An approver, or a group that gets a copy. */
export type ApprovalNode = Partial<ApprovalLevel>

export const isCopy = (node: ApprovalNode) => node.AuditType === copiedTo

/** An approver's node is his level itself, so that whoever is chosen for it goes out with the request. */
export function initNodes(levels: ApprovalLevel[]): ApprovalNode[] {
  return levels.flatMap(level => [
    ...(level.AuditLevel === 0 ? [] : [Object.assign(level, { AuditType: approver })]),
    ...(level.TravelNotifiers ?? []).map(({ Notifiers }) => ({
      AuditType: copiedTo,
      AuditorName: (Notifiers ?? []).map(({ AuditorName }) => AuditorName).join(','),
      AuditTime: level.NotifierTime,
      AuditorStatusDesc: level.NotifierStatusDesc,
      AuditorStatus: level.NotifierStatus,
      ApprovalerSelfSelectConfig: level.ApprovalerSelfSelectConfig,
    })),
  ])
}

/** Ends the nodes of something revoked with who has revoked it. */
export function addApprovalEnd(nodes: ApprovalNode[], AuditorName?: string, AuditTime?: string): ApprovalNode[] {
  if (!AuditTime || nodes.at(-1)?.AuditorStatusDesc === '撤销') return nodes
  return [...nodes, { AuditType: approver, AuditorName, AuditTime, AuditorStatusDesc: '撤销', AuditorStatus: 0 }]
}
