import { expect, test, vi } from 'vitest'
import { payInWeChat, weChatOrderIn } from './weChatPay'

const order = { appId: 'wx1', timeStamp: '1', nonceStr: 'a', package: 'prepay_id=1', signType: 'MD5', paySign: 'b' }

test.each([
  ['get_brand_wcpay_request:ok', undefined],
  ['get_brand_wcpay_request:cancel', { isUnknown: false }],
  ['get_brand_wcpay_request:fail', { isUnknown: false }],
  [undefined, { isUnknown: true }],
])('WeChat\'s browser takes a signed order and answers %s', async (err_msg, failure) => {
  const invoke = vi.fn((_call, _order, done) => done({ err_msg }))
  vi.stubGlobal('WeixinJSBridge', { invoke })
  const paying = payInWeChat(weChatOrderIn(JSON.stringify(order))!)
  await (failure ? expect(paying).rejects.toMatchObject(failure) : paying)
  expect(invoke).toHaveBeenCalledWith('getBrandWCPayRequest', order, expect.anything())
})

test('an address is no order, and other browsers take none', () => {
  vi.stubGlobal('WeixinJSBridge', {})
  expect(weChatOrderIn('https://pay.test/1')).toBeUndefined()
  vi.unstubAllGlobals()
  expect(weChatOrderIn(JSON.stringify(order))).toBeUndefined()
})
