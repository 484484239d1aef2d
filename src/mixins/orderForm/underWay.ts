import { showModal } from '@/kit/dialogs'
import { changeSettings, GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** By product, when an order was sent whose outcome the user has not read. It outlives a reload, which the request does not. */
    ordersUnderWay?: Record<number, number>
  }
}

/** ms after which a form is taken to be for another trip. */
const warnsFor = 30 * 60_000

export function noteOrder(productType: number) {
  changeSettings({ ordersUnderWay: { ...GetSettings().ordersUnderWay, [productType]: Date.now() } })
}

export const forgetOrder = (productType: number) => void changeSettings(({ ordersUnderWay }) => delete ordersUnderWay?.[productType])

/** Only a reply ends the note: to a page that is being reloaded, its request may look like one without a reply. */
export async function whileUnderWay<Answer>(productType: number, sending: Promise<Answer>) {
  noteOrder(productType)
  const outcome = await sending.catch(refusal => refusal)
  if (outcome) forgetOrder(productType)
  return sending
}

export const isOrderUnderWay = (productType: number) => Date.now() - (GetSettings().ordersUnderWay?.[productType] ?? 0) < warnsFor

const doubts = { noReply: '网络异常，订单可能已经生成', leftBehind: '上次提交的订单可能已经生成' }
export type Doubt = keyof typeof doubts

/** True when the user wants to see his orders before another try. */
export async function offersOrderList(productType: number, doubt: Doubt) {
  const content = `${doubts[doubt]}。请先查看订单，以免重复预订。`
  const { confirm } = await showModal({ title: '提示', content, confirmText: '查看订单', cancelText: '留在本页', showCancel: true })
  forgetOrder(productType)
  return confirm
}
