/** What WeChat puts into the pages of its own browser. */
interface WeChat {
  WeixinJSBridge?: {
    invoke(call: 'getBrandWCPayRequest', order: object, done: (answer: { err_msg?: string }) => void): void
  }
}

/** The signed order for WeChat's own browser; nothing for an address, or elsewhere. */
export function weChatOrderIn(orderInfo: string): object | undefined {
  if (!(globalThis as WeChat).WeixinJSBridge) return
  try {
    const order: { paySign?: string } | null = JSON.parse(orderInfo)
    return order?.paySign ? order : undefined
  }
  catch {
    // An address.
  }
}

export async function payInWeChat(order: object): Promise<void> {
  const answer = await new Promise<string>(resolve => (globalThis as WeChat).WeixinJSBridge!
    .invoke('getBrandWCPayRequest', order, ({ err_msg }) => resolve(err_msg ?? '')))
  if (answer.endsWith(':ok')) return
  throw Object.assign(new Error(`WeChat has not confirmed the payment: ${answer}`), { isUnknown: !/:(cancel|fail)/.test(answer) })
}
