import type { ApprovalFlow, ChosenApprover } from './approvalFlow'
import { chosenApprover } from './handOver'

/** How an order form or a change keeps the approvers that the user chooses, over a reload: what to read, and how to put it back. */
export function ownApprovers(approval: ApprovalFlow) {
  async function restore(approvers: ChosenApprover[]) {
    await approval.settled()
    approval.setApprovers(approvers)
  }
  chosenApprover.onGiven(approver => restore([approver]))

  return [approval.chosenApprovers, restore] as const
}
