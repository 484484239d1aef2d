import { afterEach, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { onEvent } from '@/kit/events'
import { addressOf, currentPage, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import type { Trip, TripProduct } from '@/common/endpoints/orders/trips'
import { GetHotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { globalData } from '@/common/globalData'
import { askServiceClock } from '@/common/launch'
import { useCommonStore } from '@/common/store/common'
import { destination } from '@/mixins/car/rideTo'
import { guaranteedOrder } from '@/mixins/hotel/guarantee/openPayment'
import { givenTop, startService } from '../../../service/testing'
import { tripButtons } from './buttons'
import { flightTags, seatsOf, statusOf, viaText } from './cards'
import { type FooterSource, tripFooter } from './footer'
import { orderRowOf } from './orderRows'

afterEach(() => vi.useRealTimers())

const trip = (own: Partial<Omit<Trip, 'ProductInfos'>>, ...ProductInfos: Partial<TripProduct>[]) =>
  ({ ProductType: 1, OrderStatusDesc: '已接单', ...own, ProductInfos }) as Trip
const button = (Type: number, own = {}) => ({ Type, Name: '', Link: 'L', DescText: '', UIStyle: 1, ...own })

test.each([[0, 0, ''], [1, 0, '转'], [2, 0, '2转'], [0, 1, '停'], [0, 2, '2停'], [1, 1, '1转1停'], [1, 2, '1转2停']])(
  '%i changes and %i stops read "%s"',
  (TransferNum, StopNum, text) => expect(viaText({ TransferNum, StopNum })).toBe(text),
)

test.each([
  [[4, 4], ['第1段 因私 已接单', '第2段 因私 ']],
  [[1, 2], ['去程 因私 已接单', '返程 因私 已接单']],
])('flights of the sub types %j', (types, headers) => {
  const flights = trip({ TripDataType: 4 }, ...types.map(ProductSubType => ({ ProductSubType })))
  expect(flights.ProductInfos!.map((flight, index) => [...flightTags(flights, flight, index), statusOf(flights, index)].join(' ')))
    .toEqual(headers)
})

test('a train\'s tips give its gate and its seats', () => {
  const tips = [{ Title: '检票口', Value: '12A' }, { Title: '甲', Value: '二等座-05车,12A号-靠窗' }, { Title: '乙', Value: '无座' }, { Title: '丙' }]
  expect(seatsOf(tips)).toEqual({
    gate: '12A',
    rows: [{ Title: '甲', PriceName: '二等座', SeatName: '05车', SeatNum: '12A号' }, { Title: '乙', PriceName: '无座', SeatName: '', SeatNum: '' }],
  })
})

test.each([
  [5, 99.96, { ProductSubType: 2 }, 99.96, { date: '05-01 22:30 至 01:10', corssday: 1, tags: ['返'] }],
  [6, 319.55, { ProductSubType: 1, ProductSubTypeDesc: '第1程' }, 319.55, { tags: ['抢', '第1程'] }],
  [1, 99, {}, 99, { date: '05-01 至 05-02', corssday: 0 }],
  [7, 46.35, {}, 46.35, { date: '05-01 22:30', corssday: 0 }],
  [10, 38.5, {}, 38.5, { date: '' }],
])('the order centre\'s row of product %i', (ProductType, OrderPrice, own, price, product) => {
  const order = trip({ ProductType, OrderPrice }, { DepartureDate: '2026-05-01 22:30', ArrivalDate: '2026-05-02 01:10', ...own })
  expect(orderRowOf(order)).toMatchObject({ OrderPrice: price, ProductInfos: [product] })
})

test('a countdown that the phone\'s clock has ended runs again once the service\'s clock is known', async () => {
  startService({ now: '2026-03-16 10:00' })
  globalData.clockLag = new Date('2026-03-16 12:00').getTime() - Date.now()
  const unpaid = trip({ ExpireTime: '2026-03-16 10:30:30', TipsInfo: { IsShowExpire: true } })
  const footer = openPage(() => tripFooter(() => unpaid, 'hotel'))
  expect(footer.showButton).toBe(false)
  askServiceClock()
  await vi.waitFor(() => expect([footer.showButton, footer.time.slice(0, 3)]).toEqual([true, '30:']))
  footer.close()
})

test('a footer counts down by the service\'s clock, and starts afresh with each record', async () => {
  startService()
  vi.useFakeTimers({ now: new Date('2026-03-16 09:00') })
  globalData.clockLag = 3_600_000
  const unpaid = (ExpireTime: string) =>
    trip({ ExpireTime, TipsInfo: { IsShowExpire: true, ExpireTimeDesc: '待支付' }, TripBtns: [button(100)] })
  const data = shallowRef(unpaid('2026-03-16 11:15:00'))
  const footer = openPage(() => tripFooter(() => data.value, 'hotel'))
  expect(footer.time).toBe('75:00')
  vi.advanceTimersByTime(1000)
  expect(footer.time).toBe('74:59')

  data.value = unpaid('2026-03-16 09:59:00')
  await nextTick()
  expect(footer).toMatchObject({ text: '订单状态已改变，请下拉刷新页面', showButton: false, showCountdown: false })
  data.value = unpaid('')
  await nextTick()
  expect(footer).toMatchObject({ text: '待支付', time: '60:00', showButton: true, showCountdown: true })
  footer.close()
  expect(vi.getTimerCount()).toBe(0)
})

const processing = { TripDataType: 2, TipsInfo: { ExcutingStatusDesc: '抢票中' }, TripBtns: [button(803, { DescText: '请核验' })] }
test.each<[Trip, FooterSource, object]>([
  [trip({ TipsInfo: { ExpireTimeDesc: '待支付' } }), 'hotel', { isDrawn: false }],
  [
    trip({ TipsInfo: { CarPayDesc: '车费', IsShowExpire: true } }, { TotalPrice: 35.5 }),
    'car',
    { text: '车费', carTotalPrice: 35.5, showCountdown: false },
  ],
  [trip({ TripDataType: 3 }, { ServiceType: 1 }), 'car', { isDrawn: true, isTinted: true, text: '已接单' }],
  [trip(processing, { IsGrabOrder: true }), 'flight', { text: '请核验' }],
  [trip(processing, {}), 'flight', { text: '抢票中' }],
])('footer %#', (data, source, shown) => {
  startService()
  expect(openPage(() => tripFooter(() => data, source))).toMatchObject(shown)
})

test('buttons pay, call and order a car; inactive ones do nothing', async () => {
  startService().signIn('traveller')
  const called: string[] = []
  phone.makeCall = async number => void called.push(number)
  const stay = trip({ IsTravelBussiness: 0, TripBtns: [button(707)] }, { ProductInfo: '江畔', ArrivalCity: '上海', Location: '121.5,31.2' })
  const { press, buttons } = openPage(() => tripButtons(() => stay))
  for (const type of [100, 706, 613]) await press(button(type, { UIStyle: 0 }))
  expect([currentPage()!.route, called, dialogs.modals]).toEqual(['pages/test', [], []])

  await press(button(706))
  await press(button(100, { Link: 'H20260003' }))
  expect(called).toEqual(['L'])
  expect(addressOf(currentPage()!)).toBe('/pages/payment/pay/pay?serialNo=H20260003&productType=1&fromOrder=1&appPay=1')
  expect(currentPage()!.matter.bookingMethod).toBe(0)
  press(button(707))
  expect(givenTop(destination)).toMatchObject({ Name: '江畔', CityName: '上海', CityCode: 'L', Longitude: 121.5, Latitude: 31.2 })
  useCommonStore().updateEnterpriseInfo({ agentPlatId: '1005' })
  expect(buttons.value).toEqual([])
})

test('a room that is paid at the hotel wants only a card; while nobody can tell, no cashier opens', async () => {
  const service = startService()
  service.signIn('finance')
  const { press } = openPage(() => tripButtons(() => trip({})))
  const pay = () => press(button(100, { Link: 'H20260024' }))
  service.failNext(GetHotelOrderInfo.address)
  await expect(pay()).rejects.toBeNull()
  expect(currentPage()!.route).toBe('pages/test')
  await pay()
  expect(addressOf(currentPage()!)).toBe('/pages/hotel/creditCard/creditCard?fromOrder=1')
  expect(givenTop(guaranteedOrder)).toEqual({ serialNo: 'H20260024', productType: 1 })
})

test('a held seat is taken once; a refusal refreshes nothing', async () => {
  startService().signIn('traveller')
  let refreshes = 0
  const stop = onEvent('refreshTripList', () => refreshes++)
  const { press } = openPage(() => tripButtons(() => trip({})))
  const seat = (type: number) => press(button(type, { Link: 'T20260005' }))
  await Promise.all([seat(108), seat(108)])
  const cancelling = seat(115)
  expect(dialogs.modals[0]!.content).toBe('确认取消订单?')
  dialogs.modals[0]!.close({ confirm: true, cancel: false })
  await expect(cancelling).rejects.toMatchObject({ Msg: '座位已不再保留，请刷新后查看' })
  expect(refreshes).toBe(1)
  stop()
})
