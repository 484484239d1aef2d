import { computed, reactive, watch } from 'vue'
import { usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { Toast } from '@/common/feedback'
import { useEntries } from '@/mixins/common/entries'
import { cancellationMixin } from '@/mixins/hotelAfterSales/cancellation'
import { reasonChooser } from '@/mixins/orderForm/reasonChooser'

export function HotelCancelOrder3Page() {
  const { query } = usePage()
  const isApply = Number(query.isApply) || 0
  const { opening, doneText, send, leave } = cancellationMixin(query.SerialNo ?? '', isApply === 1)
  const chooser = reasonChooser({ title: '取消原因', typedIds: [113, 126], askToType: '请输入' })
  watch(opening.content, content => chooser.offer(content?.reasons, chooser.selectedReasonId, chooser.textarea), { flush: 'sync' })
  useEntries().keep(chooser, 'selectedReasonId', 'textarea')

  /** Titles with their texts. */
  const instructions = computed(() => [
    ...(isApply && opening.content.value?.importantTips?.map(({ Title, Content }) => [Title, Content?.[0]])) || [],
    ...opening.content.value?.rules?.map(({ RuleDec, PolicyDec }) => [RuleDec, PolicyDec]) ?? [],
  ])

  const timers = pageTimers()
  let isCancelled = false

  async function handleCancel() {
    const reason = !isCancelled && chooser.choice()
    if (!reason || !await send({ ReasonId: reason.ReasonId, ReasonStr: reason.textarea ?? '' })) return
    isCancelled = true
    Toast(doneText)
    timers.after(1000, leave)
  }

  return reactive({ ...opening, instructions, chooser, handleCancel })
}
