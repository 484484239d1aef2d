import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { carrier } from '@/kit/http'
import { storage } from '@/kit/phone/storage'
import { parseQuery } from '@/kit/query'
import { type PresaveParams, WaimaiPresave } from '@/common/endpoints/meals/takeout'
import { loan } from '@/common/members/loan'
import { setCustomerNull } from '@/common/members/member'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { orderWithNo } from '../../../service/subjects/orders/orders'
import { startService } from '../../../service/testing'
import { OnlinePayPage } from './OnlinePayPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService()
  service.signIn('traveller')
})

/** Where the page leads, after its dialog has been answered. `userAgent` makes it a web page outside the app. */
async function visit(address: string, { userAgent = '', confirm = true } = {}) {
  const went: string[] = []
  const page = OnlinePayPage({
    href: new URL(address, 'https://m.example/hybrid/html/onlinepay.html').href,
    userAgent,
    app: userAgent ? undefined : async (how, target) => went.push(how === 'reLaunch' ? `anew ${target}` : target),
    replace: target => went.push(target),
    back: () => went.push('back'),
    leave: () => went.push('closed'),
  })
  const ending = page.start()
  await vi.waitUntil(() => went.length || dialogs.modals.length || page.step === 'failed', { interval: 5 })
  const [told] = dialogs.modals
  told?.close({ confirm, cancel: !confirm })
  await ending
  return { went: went.join(), told: told?.content, step: page.step }
}

const redirectOf = async (address: string, init?: RequestInit) => (await carrier.fetch(address, init)).headers.get('Location')!

async function checkOut(UseType: number, dish: number, address = 0) {
  const params: PresaveParams = { UseType, DepartmentId: 11, Reason: '用餐' }
  const { data } = await $request({ apiName: WaimaiPresave, params })
  return redirectOf(data.url, { method: 'POST', body: new URLSearchParams({ dish: `${dish}`, address: `${address}` }) })
}

const cashier = '/pages/payment/pay/pay?productType=10&serialNo=W20269001'
const reasonPage = '/components/overStandard?productType=10&serialNo=W20269001&isjourney=1'
const excess = '单次限额50元，超出的18元需由个人支付'

test.each([
  ['within the standard', [2, 0], true, cashier, undefined],
  ['over it', [1, 1], true, cashier, excess],
  ['over it, declined', [1, 1], false, 'back', excess],
  ['over it and elsewhere', [1, 1, 1], true, reasonPage, excess],
  ['elsewhere', [1, 0, 1], true, reasonPage, undefined],
  ['forbidden', [2, 2], true, 'back', '贵司规定单笔外卖不得超过200元'],
  ['over it, to be approved', [3, 1], true, '/pages/order3.0/triplist', undefined],
] as const)('a meal %s', async (_, [useType, dish, address], confirm, went, told) => {
  expect(await visit(await checkOut(useType, dish, address), { confirm })).toMatchObject({ went, told })
})

test('a second checkout of one meal makes no second order', async () => {
  const address = await checkOut(2, 1)
  await visit(address, { confirm: false })
  expect((await visit(address)).went).toBe(cashier)
  expect(orderWithNo(service.world, 'W20269001')?.selfPaid).toBe(33)
})

test('an unknown meal leads to the takeout home, and no reply to a way back', async () => {
  expect(await visit('?productType=10&val=x')).toMatchObject({ went: '/pages/takeOutFood/index', told: '订单已失效，请重新点单' })
  service.failNext('validateStandard')
  expect(await visit('?productType=10&val=x')).toMatchObject({ went: '', step: 'failed' })
})

test.each([
  ['?backlogintoken=a%26b&data_encode=1', '', 'anew /pages/index2.0/start?backlogintoken=a%26b'],
  ['?DATA_ENCODE=a%3D%u4E2D&client_id=c%26d', '', '/pages/payment/pay/pay?productType=7&serialNo=a%3D%u4E2D&clientId=c%26d'],
  ['?data_encode=1&token=t&orderNo=2', '', '/pages/payment/pay/pay?productType=7&serialNo=1'],
  ['', '', 'closed'],
  ['?data_encode=1', 'Chrome', 'https://m.example/#/pages/payment/pay/pay?productType=7&serialNo=1'],
  ['/trip/hybrid/html/onlinepay.html?data_encode=1', 'Chrome', 'https://m.example/trip/#/pages/payment/pay/pay?productType=7&serialNo=1'],
  ['?token=wrong&orderNo=H20260003', 'Chrome', 'back'],
])('%s', async (search, userAgent, went) => {
  expect((await visit(search, { userAgent })).went).toBe(went)
})

const outsideCashier = 'https://m.example/#/pages/payment/pay/pay?productType=1&serialNo=H20260003&isoutpay=1'

test('an outside pay link in WeCom needs no authorisation; its member pays, and the record knows nothing of him', async () => {
  const link = await redirectOf('/partners/outpay/H20260003', { method: 'POST' })
  const { MemberId, Token } = GetSettings().MemberInfo!
  service.signIn('approver')
  const { MemberInfo } = GetSettings()
  expect((await visit(link, { userAgent: 'MicroMessenger/8 wxwork/4' })).went).toBe(outsideCashier)
  expect(GetSettings()).toMatchObject({ MemberInfo, htOrderDetailUrl: 'https://partner.example/partners/outpay/H20260003' })
  setCustomerNull()
  await visit(link, { userAgent: 'Chrome' })
  expect(loan).toEqual({ lender: { MemberId, Token }, orderNos: ['H20260003'] })
  for (const his of [MemberId, Token]) expect(storage.get('settings')).not.toContain(his)
})

test('WeChat\'s return counts once, and only with its own state', async () => {
  const weChat = { userAgent: 'MicroMessenger/8' }
  const link = await redirectOf('/partners/outpay/H20260003', { method: 'POST' })
  const { redirect_uri, state } = parseQuery((await visit(link, weChat)).went.split(/[?#]/)[1]!)
  expect(redirect_uri).toMatch(/orderNo=H20260003$/)
  const refused = { went: 'back', told: '支付信息已失效，请返回后重新发起支付' }
  expect(await visit(`${redirect_uri}&code=forged&state=STATE`, weChat)).toMatchObject(refused)
  expect((await visit(`${redirect_uri}&code=c1&state=${state}`, weChat)).went).toBe(outsideCashier)
  expect(GetSettings()).toMatchObject({ WXCode: 'c1', payToken: '', payOrderNo: '' })
  expect(await visit(`${redirect_uri}&code=c1&state=${state}`, weChat)).toMatchObject(refused)
})
