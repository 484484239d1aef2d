import type { Envelope } from './endpoint'
import { HideLoading, Toast } from './feedback'
import { messageOf } from './request'
import { GetSettings } from './settings'

/** The message to show for a failed call. */
export const refusalText = (error: unknown) => (error === null ? '网络异常，请检查网络' : messageOf(error))

/** Tells why `ask` brought a member no success. Its silence after the end of his session is not the network's fault. */
export function tellFailure(reply?: Envelope) {
  if (reply || GetSettings().MemberInfo?.MemberId) Toast(refusalText(reply ?? null))
}

/** Handles uncaught errors: a refusal shows its message, a request aborted by a newer one shows nothing. */
export function tellRefusal(error: unknown) {
  if (error === undefined) return
  HideLoading()
  if (error instanceof Error) console.error(error)
  else Toast(refusalText(error))
}
