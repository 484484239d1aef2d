import { shallowRef, watchSyncEffect } from 'vue'
import type { ApprovalFlow, ChosenApprover } from '@/mixins/approvalFlow/approvalFlow'
import { approverChoices, withPicked } from '@/mixins/approvalFlow/ownApprovers'
import { useEntries } from '@/mixins/common/entries'

/** A bill's chosen approvers come back after a reload once the same `flow` has: its sum is known only later. */
export function keepApprovers(approval: ApprovalFlow, flow: () => string) {
  const waiting = shallowRef<{ flow: string, approvers: ChosenApprover[] }>()

  function read() {
    const now = { flow: flow(), ...approverChoices(approval) }
    return now.approvers.length || now.choosing ? now : { ...now, ...waiting.value }
  }
  useEntries().keepAs('approvers', read, kept => (waiting.value = { flow: kept.flow, approvers: withPicked(kept) }))

  watchSyncEffect(() => {
    if (!approval.inited || waiting.value?.flow !== flow()) return
    approval.setApprovers(waiting.value.approvers)
    waiting.value = undefined
  })
}
