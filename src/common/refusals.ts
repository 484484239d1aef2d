import { HideLoading, Toast } from './feedback'
import { messageOf } from './request'

/** What the user reads of a call that failed. */
export const refusalText = (error: unknown) => (error === null ? '网络异常，请检查网络' : messageOf(error))

/** What nobody else has handled: a refusal shows its message, a request given up for a newer one says nothing. */
export function tellRefusal(error: unknown) {
  if (error === undefined) return
  HideLoading()
  if (error instanceof Error) console.error(error)
  else Toast(refusalText(error))
}
