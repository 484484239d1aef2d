import { reactive, ref } from 'vue'
import { draft } from '@/kit/draft'
import { navigateBack, onLoad } from '@/kit/page'
import { globalData } from '@/common/globalData'
import type { OverRuleData } from '@/mixins/orderForm/overStandard'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'

/** Why a booking breaks the travel standard, and the user's reason for it. The opener takes the record back. */
export function OverReason3Page() {
  const data = ref<OverRuleData>({})
  const chooser = reasonChooser({ title: '超规原因' })

  const takeKept = draft('reason', () => ({ ...data.value, ReasonId: chooser.selectedReasonId, Reason: chooser.textarea }))

  onLoad(() => {
    data.value = takeKept() ?? globalData.overRuleData ?? {}
    chooser.offer(data.value.reasons, data.value.ReasonId, data.value.Reason)
  })

  function handleConfirm() {
    const reason = chooser.choice()
    if (!reason) return
    globalData.overRuleData = { ...data.value, ReasonId: reason.ReasonId, Reason: reason.textarea ?? reason.Reason }
    navigateBack()
  }

  return reactive({ data, chooser, handleConfirm })
}
