import { HideLoading, Toast } from './feedback'
import { messageOf } from './request'

/** The message to show for a failed call. */
export const refusalText = (error: unknown) => (error === null ? '网络异常，请检查网络' : messageOf(error))

/** Handles uncaught errors: a refusal shows its message, a request aborted by a newer one shows nothing. */
export function tellRefusal(error: unknown) {
  if (error === undefined) return
  HideLoading()
  if (error instanceof Error) console.error(error)
  else Toast(refusalText(error))
}
