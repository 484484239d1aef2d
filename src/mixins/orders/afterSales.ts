import { emitEvent } from '@/kit/events'
import { currentPage, usePage } from '@/kit/page'
import { HideLoading, Toast } from '@/common/feedback'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'

declare module '@/kit/events' {
  interface PageEvents {
    orderChanged: void
  }
}

/** `submitMixin` for a page that cancels, changes or refunds an order. Who goes back before the reply reads `doneText` all the same. */
export function afterSalesMixin(doneText = '申请已提交') {
  const page = usePage()
  const sending = submitMixin()
  const entries = useEntries()

  async function submit(send: () => Promise<unknown>, loadingText?: string) {
    let isDone = false
    try {
      const isHere = await sending.submit(() => send().then(() => (isDone = true)), loadingText)
      if (isDone) entries.forget()
      if (isDone && !isHere) Toast(doneText)
      return isHere
    }
    finally {
      // The order's page has loaded again at the way back, which was too early.
      if (currentPage() !== page) emitEvent('orderChanged')
    }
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
