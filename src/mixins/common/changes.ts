import { pages, usePage } from '@/kit/page'
import { Toast } from '@/common/feedback'
import { submitMixin } from './pageRequests'

/**
 * Changes the order or bill that a page shows. It is read again without a reply too, since the change may have been made, and
 * after a refusal, since somebody else may have changed it.
 */
export function changeMixin(readAgain: () => Promise<unknown>) {
  const page = usePage()
  const { submit } = submitMixin()

  return async function act(send: () => Promise<unknown>, loadingText?: string, doneText?: string) {
    let outcome: string | undefined
    await submit(async () => {
      const refusal = await send().then(() => undefined, error => ({ error }))
      const isAnswered = refusal?.error !== null
      if (pages.includes(page)) await readAgain()
      if (refusal && isAnswered) throw refusal.error
      // Who has left no longer sees the new status.
      outcome = isAnswered ? doneText ?? (pages.includes(page) ? '' : '操作成功') : '网络异常，操作可能已生效，请查看最新状态'
    }, loadingText)
    Toast(outcome)
  }
}
