import type { ApprovalFlow } from './approvalFlow'
import { asApprover, takeApprover } from './handOver'

export const approverChoices = (approval: ApprovalFlow) => ({ approvers: approval.chosenApprovers(), choosing: approval.choosingLevel() })
type Choices = ReturnType<typeof approverChoices>

/** The reload may have come while the picker was open. */
export function withPicked({ approvers, choosing }: Choices) {
  const picked = choosing && takeApprover()
  return picked ? [...approvers, { AuditLevel: choosing, ...asApprover(picked) }] : approvers
}

/** How an order form or a change keeps the approvers that the user has chosen, over a reload: what to read, and how to put it back. */
export function ownApprovers(approval: ApprovalFlow) {
  const read = () => approverChoices(approval)

  async function restore(kept: Choices) {
    const approvers = withPicked(kept)
    await approval.settled()
    approval.setApprovers(approvers)
  }

  return [read, restore] as const
}
