import { computed, reactive, toRefs } from 'vue'
import { isSameId } from '@/common/endpoint'
import type { Reason } from '@/common/endpoints/orderForm/types'
import { Toast } from '@/common/feedback'

/** The reason that the user gives in his own words. */
export const ownReason: Reason = { ReasonId: 142, Reason: '其他原因' }

interface Wording {
  /** What is asked for: "超规原因". */
  title: string
  /** Offered alone, to be put into words, where the service lists none. */
  own?: Reason
  /** The reasons that need a text. */
  typedIds?: number[]
  /** How a missing text is asked for. */
  askToType?: '请填写' | '请输入'
}

/** One reason out of a list, some of which the user has to put into words. */
export function reasonChooser({ title, own, typedIds = [(own ?? ownReason).ReasonId], askToType = '请填写' }: Wording) {
  const state = reactive({ radioItems: [] as Reason[], selectedReasonId: undefined as number | undefined, textarea: '' })
  const isOtherReason = computed(() => typedIds.some(id => isSameId(id, state.selectedReasonId)))

  /** `text` was typed for the reason chosen earlier, if that needs one. */
  function offer(reasons: Reason[] = [], chosenId?: number, text = '') {
    const isOwnAlone = own && !reasons.some(({ ReasonId }) => ReasonId)
    state.radioItems = isOwnAlone ? [own] : reasons
    state.selectedReasonId = isOwnAlone ? own.ReasonId : chosenId
    state.textarea = isOtherReason.value ? text : ''
  }

  /** The chosen reason, with `textarea` only when it needs one; nothing, after a message, while something is missing. */
  function choice(): Reason & { textarea?: string } | undefined {
    const reason = state.radioItems.find(({ ReasonId }) => ReasonId && isSameId(ReasonId, state.selectedReasonId))
    if (!reason) return void Toast(`请选择${title}`)
    if (!isOtherReason.value) return { ...reason }
    const textarea = state.textarea.trim()
    if (!textarea) return void Toast(`${askToType}${title}`)
    return { ...reason, textarea }
  }

  const radioChange = (id: number) => void (state.selectedReasonId = id)

  return reactive({ ...toRefs(state), title, isOtherReason, offer, choice, radioChange })
}
export type ReasonChoice = ReturnType<typeof reasonChooser>
