import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { draftOf } from '@/kit/draft'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage, pages, pressBack } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import type { Costs } from '@/components/orders/costs'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { insuranceDetailPage } from '@/mixins/orders/v1/insuranceDetail'
import { orderWithNo } from '../../../../service/subjects/orders/orders'
import { givenTop, leaveSettings, refuse, startService } from '../../../../service/testing'
import { HotelConfirmationPage } from './HotelConfirmationPage'
import { HotelOrderDetailPageV1 } from './HotelOrderDetailPageV1'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-16 10:00') })
  service = startService()
  service.signIn('traveller')
})
afterEach(() => void vi.useRealTimers())

const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const loads = () => service.calls('GetHotelOrderInfo').length
const button = (Type: number, Link = 'L1') => ({ Type, Name: '', Link, DescText: '' })

async function open(orderNo: string) {
  const page = openPage(HotelOrderDetailPageV1, { orderNo })
  await page.fire('show')
  return page
}

test.each([
  [100, '/pages/payment/pay/pay?serialNo=L1&productType=1&fromOrder=1'],
  [6, '/pages/hotel/orderCancel/orderCancel?SerialNo=L1&PayNode=1'],
  [611, '/pages/hotel/rebate/rebate?OrderSerialNo=L1'],
  [616, '/pages/hotel/orderCancel/orderCancel?SerialNo=L1&isapply=1'],
])('button %i opens its page, and the order is loaded again on return', async (Type, address) => {
  const page = await open('H20260001')
  page.headerBtnClick(button(Type))
  expect(addressOf(currentPage()!)).toBe(address)
  await page.fire('show')
  expect(loads()).toBe(2)
})

test('its costs are asked for again, and never shown as none', async () => {
  service.answerNext('GetHotelOrderPriceV2', refuse('请稍候'))
  const page = await open('H20260001')
  service.answerNext('GetHotelOrderPriceV2', refuse('费用正在核算'))
  await page.toCostDetail()
  expect([dialogs.toast?.title, currentPage()!.route]).toEqual(['费用正在核算', 'pages/test'])
  await page.toCostDetail()
  const fees = currentPage()!
  expect([fees.route, draftOf<Costs>(fees, 'costs')?.groups]).toEqual(['components/hotel/costDetail', [expect.anything()]])
})

test('an order to guarantee is paid on the card page', async () => {
  service.signIn('finance')
  ;(await open('H20260024')).headerBtnClick(button(100, 'H20260024'))
  expect([currentPage()!.route, givenTop(guaranteedOrder)?.serialNo]).toEqual(['pages/hotel/creditCard/creditCard', 'H20260024'])
})

test('the hours of a countdown run past a day', async () => {
  const page = await open('H20260004')
  await wait(1)
  expect(page.timeLeft).toBe('47时 19分 59秒')
})

test('a deadline that has passed causes one reload', async () => {
  const deadline = service.world.clock.now().subtract(5, 'minute')
  Object.assign(orderWithNo(service.world, 'H20260017')!, { deadline, outlivesDeadline: true })
  const page = await open('H20260017')
  await wait(10)
  expect([loads(), page.isShowCountDown]).toEqual([2, false])
})

test('booking again needs the permission of its kind', async () => {
  changeSettings({ IsPermittedBookHotel: true, IsPermittedBookInternationalHotel: false })
  ;(await open('H20260010')).bookAgain()
  expect(dialogs.modals[0]!.content).toContain('不能使用国际酒店功能')
  ;(await open('H20260001')).bookAgain()
  expect(addressOf(currentPage()!)).toBe('/pages/product3.0/hotel/detail/detail?Hid=321001')
})

test('an order names its own purpose, and leaves the next booking\'s as it was', async () => {
  leaveSettings({ bookingMethod: 0 })
  const page = await open('H20260001')
  const asked = page.headerBtnClick(button(613))
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await asked
  expect([service.calls('RevokeOrder')[0]!.body.IsTravelBussiness, pages[0]!.matter.bookingMethod]).toEqual([1, 0])
})

test('the way back leads to the trips', async () => {
  await open('H20260001')
  await pressBack()
  expect(currentPage()!.route).toBe('pages/order3.0/triplist')
})

test('the confirmation page asks before a refusal, sends its steps and tells how they went', async () => {
  const page = openPage(HotelConfirmationPage, { orderNo: 'H20260009', toUser: '3124001' })
  await page.fire('show')
  const [accept, reject] = page.statusEntity.buttonList
  const asked = page.headerBtnClick(reject!)
  expect(dialogs.modals[0]!.content).toBe('是否拒绝订单？')
  dialogs.modals[0]!.close({ confirm: false, cancel: true })
  await asked

  await page.headerBtnClick(accept!)
  expect([dialogs.toast?.title, page.statusEntity.title]).toEqual(['确认订单成功', '已确认'])
  await page.headerBtnClick(accept!)
  expect(dialogs.toast?.title).toBe('订单状态已更新，无法操作')
  expect(service.calls('ActionhronizeOrderStatus').map(({ body }) => body.OrderProcessAction)).toEqual([2, 2])
})

test('a claim\'s address reaches the web view whole', async () => {
  service.signIn('owner')
  const page = openPage(() => insuranceDetailPage('flight'), { orderNo: 'F20260403' })
  await page.fire('load')
  const { ClaimUrl } = page.insuranceData![0]!.RecognizeeInfoList![0]!
  page.claim(ClaimUrl!)
  expect([ClaimUrl, currentPage()!.query.url]).toEqual([expect.stringContaining('&'), ClaimUrl])
})
