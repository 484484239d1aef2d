import { emitEvent } from '@/kit/events'
import { pages, usePage } from '@/kit/page'
import { HideLoading, Toast } from '@/common/feedback'
import { submitMixin } from '@/mixins/common/pageRequests'

/** `submitMixin` for a page that cancels, changes or refunds an order. Who goes back before the reply reads `doneText` all the same. */
export function afterSalesMixin(doneText = '申请已提交') {
  const page = usePage()
  const sending = submitMixin()

  const submit = (send: () => Promise<unknown>, loadingText?: string) => sending.submit(async () => {
    try {
      await send()
      if (!pages.includes(page)) Toast(doneText)
    }
    finally {
      // The order's page has loaded again at the way back, which was too early.
      if (!pages.includes(page)) emitEvent<void>('orderChanged')
    }
  }, loadingText)

  /** To catch with: a request without a reply may have been carried out. */
  const tellNoReply = (text: string) => (error: unknown) => {
    if (error !== null) throw error
    HideLoading()
    Toast(text)
    return false
  }

  return { submit, tellNoReply }
}
