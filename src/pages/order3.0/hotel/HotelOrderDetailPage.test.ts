import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { RevokeOrder } from '@/common/endpoints/approval/orders'
import { type HotelOrderData, hotelOrderDetailForApp } from '@/common/endpoints/hotel/orderDetail'
import { changeSettings, GetSettings } from '@/common/settings'
import { destination } from '@/mixins/car/rideTo'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { openSharedOrder } from '@/mixins/orders/sharedOrder'
import { memberNamed } from '../../../../service/subjects/orders/orders'
import { givenTop, leaveSettings, refuse, startService } from '../../../../service/testing'
import { hotelActions } from './hotelActions'
import { HotelOrderDetailPage } from './HotelOrderDetailPage'

const { address } = hotelOrderDetailForApp

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

async function open(orderNo: string, query: Query = {}) {
  const page = openPage(HotelOrderDetailPage, { orderNo, ...query })
  await page.fire('show')
  const tap = (Type: number) => page.headerBtnClick(
    page.statusEntity.buttonList.find(button => button.Type === Type) ?? { Type, Name: '', Link: '', DescText: '' })
  return { page, tap }
}

test.each([
  ['H20260003', 100, '/pages/payment/pay/pay?serialNo=H20260003&productType=1&fromOrder=1'],
  ['H20260001', 6, '/pages/order3.0/hotel/cancelOrder?SerialNo=H20260001&isApply=0'],
  ['H20260005', 616, '/pages/order3.0/hotel/cancelOrder?SerialNo=H20260005&isApply=1'],
  ['H20260005', 611, '/pages/order3.0/hotel/earlyDeparture?OrderSerialNo=H20260005'],
  ['H20260005', 614, '/pages/hotel/invoice/index?source=orderDetail&serialNo=H20260005'],
  ['H20260007', 1000, '/pages/product3.0/hotel/detail/detail?Hid=321007'],
])('on %s button %i opens %s, and only the return from there reloads', async (orderNo, Type, opened) => {
  const { page, tap } = await open(orderNo)
  await page.fire('show')
  await tap(Type)
  expect([addressOf(currentPage()!), service.calls(address).length]).toEqual([opened, 1])
  await page.fire('show')
  expect(service.calls(address)).toHaveLength(2)
})

test('a room that is paid at the hotel wants only a card as its guarantee', async () => {
  service.signIn('finance')
  await (await open('H20260024')).tap(100)
  expect(addressOf(currentPage()!)).toBe('/pages/hotel/creditCard/creditCard?fromOrder=1')
  expect(givenTop(guaranteedOrder)?.serialNo).toBe('H20260024')
})

test('a failed load is told and can be repeated; a failed reload keeps the order', async () => {
  service.failNext(address)
  const { page } = await open('H20260005')
  expect([page.isLoaded, page.failure]).toEqual([false, '网络异常，请检查网络'])
  await page.fire('pullDownRefresh')
  service.answerNext(address, refuse('系统繁忙'))
  await page.fire('pullDownRefresh')
  expect([page.confirmationNo, page.cancellationNo, dialogs.toast?.title]).toEqual(['CF2600051,CF2600052', '', '系统繁忙'])

  await open('')
  expect([dialogs.toast?.title, service.calls(address).length]).toEqual(['请提供订单号', 3])
})

test('revoking asks first and reloads whatever the answer', async () => {
  const { page, tap } = await open('H20260004')
  async function revoke(confirm: boolean) {
    const done = tap(613)
    dialogs.modals[0]!.close({ confirm, cancel: !confirm })
    await done
    return [dialogs.toast?.title, page.statusEntity.title, service.calls(address).length]
  }
  expect(await revoke(false)).toEqual([undefined, '待审批', 1])
  service.answerNext(RevokeOrder.address, refuse('不能撤销'))
  expect(await revoke(true)).toEqual(['不能撤销', '待审批', 2])
  expect(await revoke(true)).toEqual(['撤销成功', '已撤销', 3])
})

test.each<[Query, boolean]>([[{}, true], [{ isList: '2' }, false], [{ pageFrom: 'feedback' }, false]])(
  'with %j the way back leads to the trips: %s',
  async (query, toTrips) => {
    await (await open('H20260001', query)).page.fire('backPress')
    expect(currentPage()!.route === 'pages/order3.0/triplist').toBe(toTrips)
  },
)

test('without the permission only a private order is booked again', async () => {
  leaveSettings({ IsPermittedBookHotel: false, ProcessInstanceId: 'SQ1', isInternationalHotel: true })
  await (await open('H20260006')).tap(304)
  expect([dialogs.modals[0]?.content, currentPage()!.route]).toEqual(['根据贵司的差旅标准，您目前不能使用国内酒店功能。', 'pages/test'])
  await (await open('H20260007')).tap(304)
  expect(GetSettings()).toMatchObject({ ProcessInstanceId: '', bookingMethod: 0, isInternationalHotel: false })
  navigateBack()
  expect(GetSettings().isInternationalHotel).toBe(true)

  // Nothing is known of a user who looks at it by a link.
  dialogs.modals = []
  changeSettings({ isLogin: false })
  await (await open('H20260006')).tap(304)
  expect(dialogs.modals).toEqual([])
})

test('a colleague sees a shared order without the booker\'s parts, and shares it on in the booker\'s name', async () => {
  const { MemberId } = memberNamed(service.world, 'traveller')
  phone.copy = vi.fn()
  service.signIn('owner')
  const { page } = await open('H20260004', { isShare: '1', BookerMemberId: MemberId.replaceAll('+', ' ') })
  expect([page.isBooker, page.showsTravelInformation]).toEqual([false, false])
  expect(hotelActions(() => page.resData!.HotelInfo, page.isBooker).buttons.value).toMatchObject([{ label: '联系酒店' }])

  await page.handleShareOrApproval()
  expect(page.isShareOpen).toBe(true)
  await page.handleApproval()
  const [title, link] = vi.mocked(phone.copy).mock.calls[0]![0].split(' ')
  expect(title).toBe('陈一鸣预订了酒店,现征求您的审批')
  expect(link)
    .toContain(`?shareType=approval&orderNo=H20260004&productType=1&shareTravelBusinessId=TBH20260004&shareBookMemberId=${MemberId}`)

  vi.stubGlobal('location', { search: link!.slice(link!.indexOf('?')), hash: '' })
  openSharedOrder()
  vi.unstubAllGlobals()
  expect(currentPage()!.query).toMatchObject({ BookerMemberId: MemberId, enterpriseId: String(GetSettings().EnterpriseId) })
})

test('the hotel becomes an often used one, and a ride\'s destination', async () => {
  const { page } = await open('H20260003')
  const { buttons, toCarPage } = hotelActions(() => page.resData!.HotelInfo, true)
  await buttons.value[2]!.action!()
  expect(buttons.value[2]).toMatchObject({ label: '已添加常用', disabled: true })
  toCarPage()
  await nextTick()
  const { Lon, Lat } = page.resData!.HotelInfo.AMapGeo!
  expect(givenTop(destination)).toMatchObject({ Type: 2, Name: '长宁国际公寓', CityCode: '321', Longitude: Lon, Latitude: Lat })
})

test('a ride finds a hotel of which only Baidu\'s position is known', async () => {
  const { page } = await open('H20260003')
  const hotel = { ...page.resData!.HotelInfo, AMapGeo: undefined, Geo: { Lon: 116.404, Lat: 39.915 } }
  hotelActions(() => hotel, true).toCarPage()
  await nextTick()
  const { Longitude, Latitude } = givenTop(destination)!
  expect([Longitude?.toFixed(5), Latitude?.toFixed(5)]).toEqual(['116.39763', '39.90866'])
})

test('when the map does not find the hotel, that is told and the ride can be asked for again', async () => {
  const { page } = await open('H20260003')
  const hotel = shallowRef({ ...page.resData!.HotelInfo, AMapGeo: undefined, Geo: undefined } as HotelOrderData['HotelInfo'])
  const { toCarPage } = hotelActions(() => hotel.value, true)
  toCarPage()
  await vi.waitFor(() => expect(dialogs.toast?.title).toBe('暂时无法获取酒店位置'), 2000)
  hotel.value = page.resData!.HotelInfo
  await nextTick()
  toCarPage()
  await nextTick()
  expect(currentPage()!.route).toBe('pages/product3.0/car/index/index')
})
