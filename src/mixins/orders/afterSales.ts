import { currentPage, pages, usePage } from '@/kit/page'
import { agrees, Toast } from '@/common/feedback'
import { isUnknownUser } from '@/common/members/lender'
import { refusalText } from '@/common/refusals'
import { useEntries } from '@/mixins/common/entries'
import { submitMixin } from '@/mixins/common/pageRequests'

export interface Sending {
  /** Asked first. What is sent was chosen at the tap, whatever the page loads under the question. */
  question?: string
  /** Asked before the request: whether the user still wants it as things are now. Who leaves meanwhile does not. */
  isStillWanted?: () => Promise<boolean>
  loadingText?: string
}

/** `submitMixin` for a page that cancels, changes or refunds an order. Who goes back before the reply reads `doneText` all the same. */
export function afterSalesMixin(doneText = '申请已提交') {
  const page = usePage()
  const sending = submitMixin()
  const entries = useEntries()
  let isUnderWay = false

  async function isAgreed({ question, isStillWanted }: Sending) {
    if (question && !await agrees(question)) return false
    return !isStillWanted || (await isStillWanted() && pages.includes(page))
  }

  async function send(request: () => Promise<unknown>, options: Sending) {
    if (!await isAgreed(options)) return false
    let isDone = false
    const isHere = await sending.submit(() => request().then(() => (isDone = true)), options.loadingText)
    if (isDone) entries.forget()
    if (isDone && !isHere) Toast(doneText)
    return isHere
  }

  /** A tap while another one is being asked about or sent does nothing. */
  async function submit(request: () => Promise<unknown>, options: Sending = {}) {
    if (isUnderWay) return false
    isUnderWay = true
    return send(request, options).finally(() => (isUnderWay = false))
  }

  /** To catch with: a request without a reply may have been carried out. */
  const tellNoReply = (text: string) => (error: unknown) => {
    if (error !== null) throw error
    Toast(text)
    return false
  }

  return { submit, tellNoReply }
}

interface Terms {
  /** What he is told could not be read again: "可退金额". */
  what: string
  act: string
  /** Rejects as `$request` does. */
  read: () => Promise<unknown>
  /** Asks him about what is other than at the tap. */
  isKept: () => Promise<boolean>
}

/**
 * The nearer the departure or the stay, the more a change, refund or cancellation costs. Called at the tap; the returned function reads
 * the terms again before it is sent. Where nobody can tell them, he is asked too.
 */
export function termsAtTap({ what, act, read, isKept }: Terms) {
  const page = currentPage()!
  return async () => {
    try {
      await read()
    }
    catch (error) {
      if (error instanceof Error) throw error
      // A newer reading has taken this one's place, or the login page tells him.
      if (error === undefined || isUnknownUser() || !pages.includes(page)) return false
      return agrees(`没有读到最新的${what}（${refusalText(error)}），是否继续${act}？`, `继续${act}`, '返回查看')
    }
    return pages.includes(page) && isKept()
  }
}
