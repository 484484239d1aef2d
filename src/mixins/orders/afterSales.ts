import { HideLoading, Toast } from '@/common/feedback'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'

/** `submitMixin` for a page that cancels, changes or refunds an order. Who goes back before the reply reads `doneText` all the same. */
export function afterSalesMixin(doneText = '申请已提交') {
  const sending = submitMixin()
  const entries = useEntries()

  async function submit(send: () => Promise<unknown>, loadingText?: string) {
    let isDone = false
    const isHere = await sending.submit(() => send().then(() => (isDone = true)), loadingText)
    if (isDone) entries.forget()
    if (isDone && !isHere) Toast(doneText)
    return isHere
  }

  /** To catch with: a request without a reply may have been carried out. */
  const tellNoReply = (text: string) => (error: unknown) => {
    if (error !== null) throw error
    HideLoading()
    Toast(text)
    return false
  }

  return { submit, tellNoReply }
}
