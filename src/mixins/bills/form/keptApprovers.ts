import { shallowRef, watchSyncEffect } from 'vue'
import type { ApprovalFlow, ChosenApprover } from '@/mixins/approvalFlow/approvalFlow'
import { chosenApprover } from '@/mixins/approvalFlow/handOver'
import { useEntries } from '@/mixins/common/entries'

/** The approvers that are chosen for a bill come back after a reload once the same `flow` has: its sum is known only later. */
export function keepApprovers(approval: ApprovalFlow, flow: () => string) {
  const waiting = shallowRef<{ flow: string, approvers: ChosenApprover[] }>()

  const read = () => waiting.value ?? { flow: flow(), approvers: approval.chosenApprovers() }
  useEntries().keepAs('approvers', read, kept => (waiting.value = kept))
  chosenApprover.onGiven((approver) => {
    const { flow, approvers } = read()
    waiting.value = { flow, approvers: [...approvers, approver] }
  })

  watchSyncEffect(() => {
    if (!approval.inited || waiting.value?.flow !== flow()) return
    approval.setApprovers(waiting.value.approvers)
    waiting.value = undefined
  })
}
