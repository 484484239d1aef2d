import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, navigateBack, navigateTo, openPage, pressBack, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { getPlatInfoApi } from '@/common/endpoints/app/config'
import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { GetOrderInfoAfterPayment, GetOrderPayInfo, GetPayInfoByPayType, type PayInfo, type PayWay } from '@/common/endpoints/payment/pay'
import { lenderOf } from '@/common/members/lender'
import { lend } from '@/common/members/loan'
import { changeAccount } from '@/common/members/login'
import { setCustomerNull } from '@/common/members/member'
import { changeSettings, GetSettings } from '@/common/settings'
import { loadEdition } from '@/mixins/signIn/start'
import { justPaid } from '@/mixins/payment/paidOrder'
import { getWxCode } from '@/mixins/payment/weChatCode'
import { app } from '../../../../service/app'
import { editions } from '../../../../service/subjects/members/enterprises'
import { cancelOrder, payOrder } from '../../../../service/subjects/orders/life'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { totalOf } from '../../../../service/subjects/orders/record'
import { acceptPayables } from '../../../../service/subjects/payment/payables'
import { pointsOf, summaryOf } from '../../../../service/subjects/points/points'
import { okFields, refuse, reloadPage, startService } from '../../../../service/testing'
import { CashierPage } from './CashierPage'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 16, 10) })
  service = startService()
  service.signIn('traveller')
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function open(serialNo: string, query: Query = {}, route?: string) {
  const page = openPage(CashierPage, { serialNo, productType: '1', ...query }, route)
  await page.fire('load')
  return Object.assign(page, { choose: (type: number) => page.checkPayWay(page.filterPayTypeList.find(({ Type }) => Type === type)!) })
}
const offer = (PayInfo: PayInfo, ...ways: Partial<PayWay>[]) =>
  service.answerNext(GetOrderPayInfo.address, okFields({ PayInfo, PayTypeList: ways }))
const shown = () => addressOf(currentPage()!)
const order = (no: string) => orderWithNo(service.world, no)!
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const payOnPage = async (address: string) => (await app.request(address, { method: 'POST' }, { world: service.world })).json()
const userPays = () => phone.requestPayment = async (_, address) => {
  if ((await payOnPage(address)).message) throw new Error('refused')
}

/** Money may have been taken of which the service has not heard yet. */
async function payAgain(page: ReturnType<typeof CashierPage>, confirm = true, meanwhile?: () => Promise<void>) {
  const paying = page.goToPay()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('以免重复支付'))
  await meanwhile?.()
  dialogs.modals[0]!.close({ confirm, cancel: !confirm })
  await paying
}

test('the company\'s account pays once, and gets its money back with a cancellation', async () => {
  const account = order('H20260015').booker.enterprise.index
  const before = account.AccountBalance!
  const page = await open('H20260015', { CreateOrder: 'true' })
  await Promise.all([page.goToPay(), page.goToPay()])
  expect(service.calls(GetPayInfoByPayType.address).length).toBe(1)
  expect(shown()).toContain('paySuccess?SerialNo=H20260015&ProductType=1&CreateOrderPay=true')
  expect([order('H20260015').state, account.AccountBalance]).toEqual(['confirmed', before - 120])
  cancelOrder(service.world, order('H20260015'))
  expect(account.AccountBalance).toBe(before)
})

test('an account does not pay more than was shown unasked', async () => {
  const page = await open('H20260015')
  // As when the ticket was changed again on another phone.
  order('H20260015').lines[0]!.price += 300
  await wait(60)
  const paying = page.goToPay()
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('支付金额由￥120变为￥420'))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await paying
  expect([page.showPayPrice, service.calls(GetPayInfoByPayType.address)]).toEqual([420, []])
  await page.goToPay()
  expect(order('H20260015').state).toBe('confirmed')
})

test.each([
  ['the reduction for its way', 'G2', 0, '支付金额由￥100变为￥120'],
  ['the train to which the ticket is changed', 'G4', 20, '支付内容由“G2”变为“G4”'],
])('nor does it when only %s is another one', async (_, Title, CouponsAmount, told) => {
  const account = (Title: string, CouponsAmount: number) =>
    offer({ Price: ['￥', 120], Title }, { Type: 97, IsSelect: 1, IsCanSelect: 1, CouponsAmount })
  account('G2', 20)
  const page = await open('H20260015')
  await wait(60)
  account(Title, CouponsAmount)
  void page.goToPay()
  await wait(1)
  expect([dialogs.modals[0]?.content, service.calls(GetPayInfoByPayType.address)]).toEqual([expect.stringContaining(told), []])
})

test('what an app has taken is not paid again unasked while the service has not heard of it', async () => {
  const page = await open('H20260015')
  page.choose(2)
  phone.requestPayment = async () => {}
  await page.goToPay()
  // Nor when his session has ended meanwhile.
  setCustomerNull()
  service.signIn('traveller')
  const again = await open('H20260015', { fromOrder: '1' })
  again.choose(2)
  phone.requestPayment = () => Promise.reject(new Error('given up'))
  for (const goesOn of [true, false]) await payAgain(again, goesOn)
  expect(order('H20260015').state).toBe('toPay')

  again.choose(97)
  const paying = payAgain(again, true, async () => {
    // He looks into his payment app.
    await again.fire('hide')
    order('H20260015').lines[0]!.price += 300
    await again.fire('show')
  })
  await vi.waitFor(() => expect(dialogs.modals[0]?.content).toContain('支付金额由￥120变为￥420'))
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await paying
  expect(order('H20260015').state).toBe('toPay')

  // A change of the order may cost just as much, and so may the next one.
  phone.requestPayment = async () => {}
  for (const Title of ['改签至G2', '改签至G4']) {
    offer({ Price: ['￥', 120], IsChangeOrder: true, Title }, { Type: 1, IsSelect: 1, IsCanSelect: 1 })
    await (await open('H20260015')).goToPay()
    expect(shown()).toContain('isChange=true')
  }
})

test('a late word on an order that was left names it over another one\'s cashier', async () => {
  const page = await open('H20260015')
  const arrive = service.slow(GetPayInfoByPayType.address)
  const paying = page.goToPay()
  await wait(0)
  const other = await open('H20260018')
  arrive()
  await paying
  await wait(1)
  expect(dialogs.toast?.title).toBe('订单H20260015：支付成功')

  other.choose(1)
  phone.requestPayment = async () => {
    await open('H20260003')
    throw Object.assign(new Error('no word'), { isUnknown: true })
  }
  await other.goToPay()
  await wait(1)
  expect(dialogs.toast?.title).toBe('订单H20260018：没有收到结果，可能已支付，请查看订单')
})

test('a payment app: the reduction comes off, giving up frees the button, success is told on and ends the countdown', async () => {
  const page = await open('H20260015')
  page.checkPayWay({ ...page.filterPayTypeList[0]!, Type: 100, IsCanSelect: 0 })
  expect([page.payType, page.showPayPrice]).toEqual([97, 120])
  page.choose(2)
  expect(page.showPayPrice).toBe(100)
  phone.requestPayment = () => Promise.reject(new Error('given up'))
  await page.goToPay()
  expect(dialogs.toast?.title).toBe('支付失败')

  justPaid.take()
  userPays()
  await page.goToPay()
  await wait(600)
  expect([totalOf(order('H20260015')), currentPage()!.route, dialogs.modals]).toEqual([100, 'pages/payment/paySuccess/paySuccess', []])
  expect(justPaid.take()).toBe('H20260015')
})

test('an app that was ended under a payment app says that no word of it has come, and still pays in the chosen way', async () => {
  const page = await open('H20260015')
  page.choose(1)
  await new Promise<void>((isAway) => {
    phone.requestPayment = () => new Promise(() => isAway())
    void page.goToPay()
  })
  const { page: again, loaded } = reloadPage(page, CashierPage)
  await loaded
  expect([again.payType, dialogs.toast?.title]).toEqual([1, expect.stringContaining('尚未收到支付结果')])
})

test('back from a payment app that says nothing, the service is asked and no outcome is guessed', async () => {
  const page = await open('H20260015')
  page.choose(1)
  const comesBack = (hasPaid: boolean) => phone.requestPayment = async (_, address) => {
    if (hasPaid) await payOnPage(address)
    throw Object.assign(new Error('no word'), { isUnknown: true })
  }
  comesBack(false)
  await page.goToPay()
  await wait(1)
  expect([dialogs.toast?.title, page.payType, page.timeLeft]).toEqual([expect.stringContaining('尚未收到支付结果'), 1, '4分59秒'])

  comesBack(true)
  const listed: string[] = []
  onEvent('refreshTripList', () => listed.push(order('H20260015').state))
  await payAgain(page)
  await wait(600)
  expect([shown(), dialogs.modals]).toEqual([expect.stringContaining('hotel/detail?orderNo=H20260015'), []])
  expect(listed.at(-1)).toBe('confirmed')
})

test('paid without a word, an order leads to its own page, although the service still names its sum', async () => {
  const page = await open('H20260015')
  page.choose(1)
  phone.requestPayment = async (_, address) => {
    await payOnPage(address)
    offer({ Price: ['￥', 120] })
    throw Object.assign(new Error('no word'), { isUnknown: true })
  }
  const told = vi.fn()
  onEvent('refreshTripList', told)
  await page.goToPay()
  await wait(1)
  expect([shown(), dialogs.toast?.title]).toEqual([expect.stringContaining('hotel/detail?orderNo=H20260015'), undefined])
  expect(told).toHaveBeenCalled()
})

test('a refusal and a lost reply are told, and another way still pays', async () => {
  const page = await open('H20260018')
  await page.goToPay()
  expect(dialogs.toast?.title).toContain('预算已用完')
  service.answerNext(GetPayInfoByPayType.address, refuse(''))
  await page.goToPay()
  expect(dialogs.toast?.title).toContain('出错了')
  page.choose(1)
  service.failNext(GetPayInfoByPayType.address)
  await page.goToPay()
  expect(dialogs.toast?.title).toContain('网络异常')
  userPays()
  await page.goToPay()
  expect(order('H20260018').payment?.type).toBe(1)
})

test.each([1, 97])('a payment of type %i after the end of the session leads to the login page, which says enough', async (type) => {
  const page = await open('H20260018')
  page.choose(type)
  service.answerNext(GetPayInfoByPayType.address, refuse('', '8000'))
  await page.goToPay()
  expect([currentPage()!.route, dialogs.toast]).toEqual(['pages/loginAndRegister/login/login', undefined])
})

test.each([0, 60])('an order that was cancelled elsewhere asks for no more money %d s later, nor does the list below', async (seconds) => {
  const refresh = vi.fn()
  onEvent('refreshTripList', refresh)
  const page = await open('H20260015')
  cancelOrder(service.world, order('H20260015'))
  await wait(seconds)
  await page.goToPay()
  await wait(600)
  expect([page.isShowPayInfo, page.msg, dialogs.modals]).toEqual([false, expect.stringContaining('取消'), []])
  expect(refresh).toHaveBeenCalled()
})

test('paid in another app while this one was started anew, it offers no second payment', async () => {
  const page = await open('H20260015')
  await page.fire('hide')
  order('H20260015').state = 'confirmed'
  await page.fire('show')
  expect([page.isShowPayInfo, service.calls(GetPayInfoByPayType.address)]).toEqual([false, []])
})

test('the traveller pays what is over the standard; points pay without earning any', async () => {
  const shared = await open('H20260016')
  expect([shared.showPayPrice, shared.EnterpriseAmount, shared.payType]).toEqual([88, '600.00', 1])

  const member = service.signIn('pointsSaver')
  const balance = () => summaryOf(pointsOf(service.world, member)).balancePoints
  const before = balance()
  const page = await open('H20260021')
  page.choose(100)
  expect(page.showBtn).toBe(false)
  await page.goToPay()
  expect([before - balance(), order('H20260021').earnedPoints]).toEqual([300, 0])
})

test('points are a way to pay only where the enterprise has them', async () => {
  expect((await open('H20260015')).filterPayTypeList.map(({ Title }) => Title)).toEqual(['企业账户', '支付宝', '微信支付'])
})

test('the last preselected way counts, and the amount has no noise', async () => {
  offer({ Price: ['￥', '99.9'] }, { Type: 1, IsSelect: 1 }, { Type: 7, IsSelect: 1, CouponsAmount: 0.1 })
  const page = await open('H20260015')
  expect([page.payType, page.showPayPrice, page.filterPayTypeList.length]).toEqual([7, 99.8, 1])
})

test('the web pay page gets its whole address; who comes back unpaid can try again, who has paid is not told of an expiry', async () => {
  service.signIn('finance')
  const page = await open('H20260022')
  for (const pays of [false, true]) {
    await (pays ? payAgain(page) : page.goToPay())
    expect(currentPage()!.query.url).toMatch(/\?version=1&trade=/)
    if (pays) await payOnPage(currentPage()!.query.url!)
    navigateBack()
    await wait(1)
    expect(pays ? shown() : dialogs.toast?.title).toContain(pays ? 'detail?orderNo=H20260022' : '尚未收到支付结果')
  }
  await wait(3600)
  expect([page.msg, dialogs.modals]).toEqual(['订单已支付，请勿重复支付', []])
  expect(service.calls(GetPayInfoByPayType.address)[0]!.body).toMatchObject({
    PlatId: '1002',
    ReturnUrl: expect.stringMatching(/^https:.*#\/pages\/.*\/paySuccess\?SerialNo=H20260022&ProductType=1&CreateOrderPay=false$/),
  })
})

const isOver = () => service.answerNext(GetOrderPayInfo.address, refuse('订单已取消，无法支付'))

test('the countdown keeps whole days, follows the clock, and ends in the dialog', async () => {
  offer({ Hits: '请在Time内支付', SystemTime: '2030-01-01 10:00:00', Time: '2030-01-02 10:00:02', IsChangeOrder: true })
  isOver()
  const page = await open('H20260015')
  expect([page.hints, page.timeLeft]).toEqual([['请在', '内支付'], '24时2秒'])
  await wait(1)
  expect([page.timeLeft, dialogs.modals]).toEqual(['24时1秒', []])
  vi.setSystemTime(Date.now() + 86_400_000)
  await wait(1)
  expect(dialogs.modals[0]!.content).toBe('订单在规定时间内未支付，改签申请已取消')
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await wait(1)
  expect(shown()).toBe('/pages/order3.0/hotel/detail?orderNo=H20260015')
})

test('a deadline that passes during a payment is told after it', async () => {
  offer({ Hits: '请在Time内支付', SystemTime: '2030-01-01 10:00:00', Time: '2030-01-01 10:00:03' }, { Type: 1, IsSelect: 1, IsCanSelect: 1 })
  isOver()
  const page = await open('H20260015')
  phone.requestPayment = () => new Promise((_, reject) => setTimeout(reject, 5000))
  void page.goToPay()
  await wait(4)
  expect(dialogs.modals).toEqual([])
  await wait(2)
  expect(dialogs.modals[0]!.content).toBe('订单在规定时间内未支付,订单已取消')
})

test('at the deadline nobody reads that a paid order was cancelled, nor what the service did not say', async () => {
  const soon = { Hits: '请在Time内支付', SystemTime: '2030-01-01 10:00:00', Time: '2030-01-01 10:00:05' }
  for (const isLost of [true, false]) {
    offer(soon)
    const page = await open('H20260015')
    // Paid on another phone.
    payOrder(service.world, order('H20260015'), 97)
    if (isLost) service.failNext(GetOrderPayInfo.address)
    await wait(7)
    expect([dialogs.modals, isLost ? page.canRetry : shown()]).toEqual([[], isLost || '/pages/order3.0/hotel/detail?orderNo=H20260015'])
  }
})

test('nor does an earlier change tell of the one that has run out', async () => {
  offer({ Hits: '请在Time内支付', SystemTime: '2030-01-01 10:00:00', Time: '2030-01-01 10:00:05', IsChangeOrder: true })
  isOver()
  await open('T20260003', { productType: '6' })
  service.answerNext(GetOrderInfoAfterPayment.address, okFields({ OrderInfo: { ChangeOrderNo: 'T1' } }))
  await wait(7)
  expect(dialogs.modals[0]!.content).toBe('改签的支付时间已过，请查看订单确认改签结果')
})

test('whose reply from the company\'s account is lost is led by the service\'s word, and the countdown is over', async () => {
  const page = await open('H20260015')
  service.failNext(GetPayInfoByPayType.address)
  payOrder(service.world, order('H20260015'), 97)
  await page.goToPay()
  await wait(3600)
  expect([shown(), dialogs.modals]).toEqual(['/pages/order3.0/hotel/detail?orderNo=H20260015', []])
})

test('a payment whose reply is lost stays in question until the service has answered, however often he asks', async () => {
  const page = await open('H20260015')
  payOrder(service.world, order('H20260015'), 97)
  for (const address of [GetPayInfoByPayType.address, GetOrderPayInfo.address]) service.failNext(address)
  await page.goToPay()
  service.failNext(GetOrderPayInfo.address)
  await page.load()
  // The service goes on naming its sum.
  offer({ Price: ['￥', 120] })
  await page.load()
  await wait(1)
  expect(shown()).toBe('/pages/order3.0/hotel/detail?orderNo=H20260015')
})

test('nor is it paid again unasked while the order itself was not heard', async () => {
  const page = await open('H20260015')
  payOrder(service.world, order('H20260015'), 97)
  for (const address of [GetPayInfoByPayType.address, GetHotelOrderInfo.address]) service.failNext(address)
  const due = { ...page.payInfo }
  offer(due, { Type: 97, IsSelect: 1, IsCanSelect: 1 })
  await page.goToPay()
  await payAgain(page, false)
  expect([page.showPayPrice, service.calls(GetPayInfoByPayType.address).length]).toEqual([120, 1])
  offer(due)
  await page.load()
  await wait(1)
  expect(shown()).toBe('/pages/order3.0/hotel/detail?orderNo=H20260015')
})

test('what an app may have taken is still asked about after an account has refused to pay', async () => {
  const page = await open('H20260015')
  page.choose(2)
  phone.requestPayment = () => Promise.reject({ isUnknown: true })
  await page.goToPay()
  service.answerNext(GetPayInfoByPayType.address, refuse('账户余额不足'))
  page.choose(97)
  await payAgain(page)
  page.choose(2)
  await payAgain(page, false)
  expect(service.calls(GetPayInfoByPayType.address).length).toBe(2)
})

test.each<[Query, string, PayInfo?]>([
  [{ productType: '5' }, '/pages/order3.0/flight/detail?orderNo=N1'],
  [{ productType: '1' }, '/pages/order2.0/hotel/detail?orderNo=N1', { IsInternational: true }],
  [{ productType: '1', fromOrder: '1' }, '/pages/index2.0/start'],
  [{ productType: '7', appPay: '1' }, '/pages/order3.0/triplist'],
  [{ productType: '7', appPay: '1', supplier: '2' }, '/pages/index2.0/start'],
  [{ productType: '7', appPay: '1', supplier: '3' }, '/pages/test'],
  [{ productType: '10' }, '/pages/order3.0/triplist?productType=10'],
  [{ productType: '30' }, '/pages/invoice/detail/detail?id=N1'],
])('back from %o leads to %s', async (query, address, info = {}) => {
  offer(info)
  await open('N1', query)
  await pressBack()
  await wait(1)
  expect(shown()).toContain(address)
})

test('an order abroad is shown on its own page, also once it can no longer be paid, and after a reload', async () => {
  offer({ IsInternational: true })
  isOver()
  const page = await open('H20260015')
  await page.fire('hide')
  await page.fire('show')
  isOver()
  const { page: again, loaded } = reloadPage(page, CashierPage)
  await loaded
  await pressBack()
  await wait(1)
  expect([again.isShowPayInfo, shown()]).toEqual([false, '/pages/order2.0/hotel/detail?orderNo=H20260015'])
})

test('an outside party gets its customer back, but only from its own link, and at a web address', async () => {
  const assign = vi.fn()
  vi.stubGlobal('location', { assign })
  for (const [htOrderDetailUrl, isoutpay] of [
    ['javascript:alert(1)', '1'],
    ['https://shop.example/other', '0'],
    ['https://shop.example/order', '1'],
  ] as const) {
    changeSettings({ htOrderDetailUrl })
    // Another tab has followed another link meanwhile.
    storage.set('settings', JSON.stringify({ ...JSON.parse(storage.get('settings')!), htOrderDetailUrl: 'https://shop.example/its' }))
    await open('H20260015', { isoutpay })
    await pressBack()
    await wait(1)
  }
  expect(assign.mock.calls).toEqual([['https://shop.example/order']])
})

test('whom an outside link names pays by it, and nothing else', async () => {
  const { MemberId = '', Token = '' } = GetSettings().MemberInfo!
  service.signIn('approver')
  // What is then asked about him is not asked about the link's member.
  const { MemberName } = changeSettings({ EnterpriseId: 0 })
  lend({ lender: { MemberId, Token }, orderNos: ['H20260015'] })
  const cashier = 'pages/payment/pay/pay'
  const page = await open('H20260015', { isoutpay: '1' }, cashier)
  await page.goToPay()
  expect(shown()).toMatch(/paySuccess.*isoutpay=1/)
  await open('H20260003', { isoutpay: '1' }, cashier)
  const payers = [GetOrderPayInfo, GetPayInfoByPayType].flatMap(({ address }) =>
    service.calls(address).map(({ headers }) => headers.MemberId))
  expect(payers).toEqual([MemberId, GetSettings().MemberInfo!.MemberId, MemberId])
  expect(GetSettings().MemberName).toBe(MemberName)
})

test('who looks at an order by a link, signed out, sees no other one, and goes on through a sign-in', () => {
  const { MemberId = '', Token = '' } = GetSettings().MemberInfo!
  setCustomerNull()
  lend({ lender: { MemberId, Token }, orderNos: ['H20260003'] })
  const lenders = [{ orderNo: 'H20260003' }, { orderNo: 'H20260001', serialNo: 'H20260003' }].map((query: Query) => {
    openPage(() => ({}), query, 'pages/order3.0/hotel/detail')
    return lenderOf()?.MemberId
  })
  expect(lenders).toEqual([MemberId, undefined])
  navigateBack()
  navigateTo('/pages/hotel/invoice/index', { serialNo: 'H20260003' })
  expect(currentPage()!.route).toBe('pages/loginAndRegister/login/login')
})

test('a link whose session has ended leads to the login page once', async () => {
  const { MemberId = '' } = GetSettings().MemberInfo!
  setCustomerNull()
  lend({ lender: { MemberId, Token: 'ended' }, orderNos: ['H20260015'] })
  const page = await open('H20260015', { isoutpay: '1' }, 'pages/payment/pay/pay')
  expect(currentPage()!.route).toBe('pages/loginAndRegister/login/login')
  navigateBack()
  await wait(1)
  expect([currentPage()!.route, page.msg, service.calls(GetOrderPayInfo.address).length]).toEqual(['pages/payment/pay/pay', '没有加载出来', 1])
})

test('without pay information: the reason, a second try, or for one channel the order', async () => {
  expect(await open('H20260004')).toMatchObject({ isShowPayInfo: false, msg: '订单审批通过后才能支付', canRetry: false })
  service.failNext(GetOrderPayInfo.address)
  const page = await open('H20260015')
  expect(page.canRetry).toBe(true)
  await page.load()
  expect(page).toMatchObject({ isShowPayInfo: true, showPayPrice: 120 })

  changeSettings({ RefId: deployment.cashierFallbackRefId })
  await open('H20260004')
  await wait(1)
  expect(shown()).toBe('/pages/order3.0/hotel/detail?orderNo=H20260004')
})

test('right after a change of enterprise the payment waits for its edition', async () => {
  await loadEdition()
  changeAccount(GetSettings().Customers![1]!, {})
  service.failNext(getPlatInfoApi.address)
  const page = await open('H20260015')
  const editionsPaid = () => service.calls(GetOrderPayInfo.address).map(({ body }) => body.AgentPlatId)
  expect([page.canRetry, editionsPaid()]).toEqual([true, []])
  await page.load()
  expect(editionsPaid()).toEqual([editions.korbin.agentPlatId])
})

test('DiDi\'s pay data names the ride; a recommended room earns the recommendation\'s points', async () => {
  const ride = await open(btoa('C20260001').replace('Q', '%u0051'), { productType: '7', clientId: 'didi' })
  expect([ride.showPayPrice, ride.hints.length]).toEqual([46.35, 1])

  expect((await open('H20260015', { RecommendRuleId: '4', ScenarioValue: '50' })).TotalBonusPointsAmount).toBe(50)
  expect((await open('H20260015', { RecommendRuleId: '4', ScenarioValue: '0' })).TotalBonusPointsAmount).toBe(12)
})

test('a payable that is no order is paid too: an invoice fee ends on its invoice', async () => {
  const settle = vi.fn()
  acceptPayables('test', ({ SerialNo }) =>
    SerialNo === 'fee' ? { serialNo: 'fee', productType: 30, title: '快递费', amount: 12, isBusiness: true, settle } : undefined)
  await (await open('fee', { productType: '30', CreateOrder: 'other' })).goToPay()
  expect([settle.mock.calls.length, shown()]).toEqual([1, '/pages/invoice/detail/detail?id=fee'])
  navigateBack()
  expect(shown()).not.toContain('serialNo=fee')
  expect(service.calls(GetPayInfoByPayType.address)[0]!.body).not.toHaveProperty('CreateOrderPay')
})

test('inside WeChat a code counts only with the state that was sent', async () => {
  const location = { origin: 'http://localhost', href: 'http://localhost/?code=foreign&state=STATE#/pay', replace: vi.fn() }
  vi.stubGlobal('navigator', { userAgent: 'MicroMessenger/8.0' })
  vi.stubGlobal('location', location)
  await getWxCode()
  expect(service.calls('getMemberToken')).toEqual([])

  const answer = await app.request(location.replace.mock.calls[0]![0], {}, { world: service.world })
  location.href = answer.headers.get('Location')!
  await getWxCode()
  expect(await $dataManager.getCacheData('_wx_gzh_')).toEqual({ appId: 'norvant', code: expect.any(String), openId: 'payer' })
  await open('H20260015')
  expect(service.calls(GetOrderPayInfo.address)[0]!.body).toMatchObject({ PlatId: '1090', RefId: '170' })
})
