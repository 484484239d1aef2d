import { reactive } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack } from '@/kit/page'
import type { Reason } from '@/common/endpoints/orderForm/types'
import type { OverRuleData } from '@/mixins/orderForm/overStandard'
import { ownReason, reasonChooser } from '@/mixins/orderForm/reasonChooser'
import { takeAskedRow } from '@/mixins/pickers/picker'

/** Why a booking breaks the travel standard, and the user's reason for it. */
export function OverReason3Page() {
  const { current: data = {}, answer } = takeAskedRow<Reason, OverRuleData>()
  const chooser = reasonChooser({ title: '超规原因', own: ownReason })

  const chosen = draft('reason', () => ({ ReasonId: chooser.selectedReasonId, Reason: chooser.textarea }))() ?? data
  chooser.offer(data.reasons, chosen.ReasonId, chosen.Reason)

  function handleConfirm() {
    const reason = chooser.choice()
    if (!reason) return
    answer({ ReasonId: reason.ReasonId, Reason: reason.textarea ?? reason.Reason })
    navigateBack()
  }

  return reactive({ data, chooser, handleConfirm })
}
