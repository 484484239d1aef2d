import { showModal } from '@/kit/dialogs'
import { stamp } from '@/common/clock'
import { GetResultState } from '@/common/endpoint'
import { lastMark, sessions } from '@/common/members/sessions'
import { changeSettings, GetSettings } from '@/common/settings'

/** An order's product type, the name of another record that a form creates, or a sum that an order has been paid. */
type Kind = number | string

declare module '@/common/settings' {
  interface Settings {
    /** By account and kind, when an order was sent whose outcome the user has not read. It outlives a reload and his session. */
    ordersUnderWay?: Record<string, number>
  }
}

/** ms after which a form is taken to be for another trip. */
const warnsFor = 30 * 60_000
const isRecent = (at = 0) => stamp() - at < warnsFor
const keyOf = (kind: Kind) => `${lastMark()} ${kind}`

/** The returned function ends the note, unless his session has ended meanwhile: his form then comes back as before the outcome. */
export function noteOrder(kind: Kind) {
  const { ended } = sessions
  const recent = Object.entries(GetSettings().ordersUnderWay ?? {}).filter(([, at]) => isRecent(at))
  changeSettings({ ordersUnderWay: { ...Object.fromEntries(recent), [keyOf(kind)]: stamp() } })
  return () => void (ended === sessions.ended && forgetOrder(kind))
}

export const forgetOrder = (kind: Kind) => void changeSettings(({ ordersUnderWay }) => delete ordersUnderWay?.[keyOf(kind)])

/**
 * Only a reply ends the note: to a page that is being reloaded, its request may look like one without a reply. A refusal says nothing of an
 * earlier one that is still in question.
 */
export async function whileUnderWay<Answer>(kind: Kind, sending: Promise<Answer>) {
  const { ended } = sessions
  const isFirst = !isOrderUnderWay(kind)
  const forget = noteOrder(kind)
  const outcome = await sending.catch(refusal => refusal)
  if (GetResultState(outcome)) forget()
  // The end of his session refuses an order too, and is no reply to the form.
  else if (isFirst && (outcome || ended !== sessions.ended)) forgetOrder(kind)
  return sending
}

export const isOrderUnderWay = (kind: Kind) => isRecent(GetSettings().ordersUnderWay?.[keyOf(kind)])

const doubts = { noReply: '网络异常，', leftBehind: '上次提交的' }
export type Doubt = keyof typeof doubts

/** True when the user wants to see his orders before another try. */
export async function offersOrderList(kind: Kind, doubt: Doubt, { thing, act } = { thing: '订单', act: '预订' }) {
  const content = `${doubts[doubt]}${thing}可能已经生成。请先查看${thing}，以免重复${act}。`
  const { confirm } = await showModal({ title: '提示', content, confirmText: `查看${thing}`, cancelText: '留在本页', showCancel: true })
  forgetOrder(kind)
  return confirm
}
