import { currentPage, onUnload, pageKey } from '../page'
import PaymentFrame from '../web/PaymentFrame.vue'
import { createApp } from '../web/translation'
import type { PaymentProvider } from './types'
import { payInWeChat, weChatOrderIn } from './weChatPay'

const names: Record<PaymentProvider, string> = { alipay: '支付宝', wxpay: '微信支付' }

/** Lays the provider's pay page over the page that asks. WeChat's own browser needs none for a signed order. */
export function payOnPage(provider: PaymentProvider, address: string): Promise<void> {
  const order = provider === 'wxpay' && weChatOrderIn(address)
  if (order) return payInWeChat(order)
  return new Promise((resolve, reject) => {
    if (!/^(https?:)?\//.test(address)) return reject(new Error('This payment needs the provider\'s app'))
    const page = currentPage()!
    const frame = createApp(PaymentFrame, { address, label: names[provider], onEnd: end })
    const stopWatching = onUnload(() => end(), page)
    frame.provide(pageKey, page).mount(document.createElement('div'))

    function end(isPaid?: boolean) {
      stopWatching()
      frame.unmount()
      if (isPaid) resolve()
      // Closed without a word, the page may have taken the money.
      else reject(Object.assign(new Error('The payment was given up'), { isUnknown: isPaid === undefined }))
    }
  })
}
