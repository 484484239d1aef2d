import { type Envelope, GetResultState } from './endpoint'
import { Toast } from './feedback'
import { isUnknownUser } from './members/lender'
import { messageOf } from './request'

/** What did not load: why, and how to ask again. */
export interface Failure {
  message: string
  retry(): unknown
}

/** The message to show for a failed call. Empty only where the user already knows, or need not know. */
export const refusalText = (error: unknown, otherwise?: string) => error === null ? '网络异常，请检查网络' : messageOf(error, otherwise)

export const notLoaded = '没有加载出来'
/** In place of a figure or a value among others. */
export const tapToRetry = '未加载，点按重试'
/** Why something did not load, for as long as the page stands without it. Never empty. */
export const failureText = (error: unknown, otherwise = notLoaded) => refusalText(error, otherwise) || otherwise

/** What `ask` brought in place of a success. Its silence after the end of a session is not the network's fault. */
export const refusalOf = (reply?: Envelope) => reply ?? (isUnknownUser() ? undefined : null)

/** The successful reply of `ask`; throws anything else, as `$request` does. */
export function succeeded<Answer extends Envelope>(reply?: Answer): Answer {
  if (reply && GetResultState(reply)) return reply
  throw refusalOf(reply)
}

/** Tells why `ask` brought a member no success. */
export const tellFailure = (reply?: Envelope) => tellRefusal(refusalOf(reply))

/** Handles uncaught errors: a refusal shows its message, a program error a general one, a request aborted by a newer one nothing. */
export const tellRefusal = (error: unknown) => Toast(refusalText(error))
