import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, openPage, pages } from '@/kit/page'
import { flightOrderDetailV3 } from '@/common/endpoints/flight/order'
import { GetSettings } from '@/common/settings'
import { startService, leaveSettings } from '../../../../service/testing'
import { FlightOrderDetail3Page } from './FlightOrderDetail3Page'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('owner')
})

const address = () => addressOf(currentPage()!)

async function open(orderNo: string) {
  const page = openPage(FlightOrderDetail3Page, { orderNo })
  await page.fire('show')
  return { page, tap: (Type: number) => page.headerBtnClick(page.statusEntity.buttonList.find(button => button.Type === Type)!) }
}

async function reply(confirm: boolean) {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm, cancel: !confirm })
  return modal
}

test.each([
  ['F20260404', 100, '/pages/payment/pay/pay?serialNo=F20260404&productType=5&fromOrder=1'],
  ['F20260401', 601, '/pages/order3.0/flight/rebook/index?OrderSerialNo=F20260401'],
  ['F20260405', 602, '/pages/order3.0/flight/refund/index?OrderSerialNo=F20260405'],
])('on %s button %i leads on, and the order is loaded again on return', async (orderNo, Type, opened) => {
  const { page, tap } = await open(orderNo)
  const shown = page.resData
  await tap(Type)
  expect(address()).toBe(opened)
  await page.fire('show')
  expect(page.resData).not.toBe(shown)
})

test('who may not change is told why', async () => {
  const button = { Type: '601', Name: '', Link: '', DescText: '', passenger: { PassengerId: 3, Name: '刘洋' } }
  const { page } = await open('F20260401')
  void page.handleBtnClick(button)
  expect(await reply(false)).toMatchObject({ content: '刘洋已值机，请先取消值机后再改签', confirmText: '在线客服' })
})

test('an unpaid order is cancelled and booked again', async () => {
  const { page, tap } = await open('F20260404')
  await Promise.all([tap(6), reply(true)])
  expect(page.statusEntity.title).toBe('已取消')
  await tap(304)
  expect(address()).toBe('/pages/product3.0/integratedTraffic/index?productType=5&isPrivate=0')
})

test('a private order leaves the next booking its purpose, and its flight becomes an often used one', async () => {
  leaveSettings({ bookingMethod: 1 })
  const { page } = await open('F20260403')
  expect([GetSettings().bookingMethod, pages[0]!.matter.bookingMethod, page.showsTravelInformation]).toEqual([0, 1, false])
  await page.buttonList[1]!.action()
  expect(service.calls('business/add')[0]!.body).toMatchObject({ mainKey: 'MU5103', departureDate: '09:00', departureInfo: '虹桥机场T2' })
  await page.fire('pullDownRefresh')
  expect(page.buttonList[1]).toMatchObject({ label: '已添加常用', disabled: true })
})

test('an order for the way back makes that flight an often used one', async () => {
  service.withoutGaps()
  service.signIn('traveller')
  const { page } = await open('F20260002')
  page.resData!.FlightTravelType = 2
  await page.buttonList[1]!.action()
  expect(service.calls('business/add')[0]!.body).toMatchObject({ mainKey: 'MU5348', departureCityName: '深圳' })
})

test('the page keeps its order when another one cannot be loaded', async () => {
  const { page } = await open('F20260401')
  const button = { Type: 5, Name: '', Link: 'F20260402', DescText: '', passenger: { Name: '' } }
  service.failNext(flightOrderDetailV3.address)
  await page.handleBtnClick(button)
  expect(page.orderNo).toBe('F20260401')
  await page.handleBtnClick(button)
  expect([page.orderNo, page.resData?.OrderSerialNo]).toEqual(['F20260402', 'F20260402'])
})
