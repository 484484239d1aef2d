import { HideLoading, Toast } from './feedback'
import { messageOf } from './request'

/** What nobody else has handled: a refusal shows its message, a request given up for a newer one says nothing. */
export function tellRefusal(error: unknown) {
  if (error === undefined) return
  HideLoading()
  if (error === null) Toast('网络异常，请检查网络')
  else if (error instanceof Error) console.error(error)
  else Toast(messageOf(error))
}
