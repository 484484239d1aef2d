import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { addressOf, currentPage, openPage, type Query } from '@/kit/page'
import { GetHotelDetail, SetCollectioHotel } from '@/common/endpoints/hotel/info'
import { bookedRoom } from '@/common/hotel/orderHandOver'
import type { Rate } from '@/common/hotel/rooms'
import { getHotelSearch } from '@/common/hotel/search'
import { $request } from '@/common/request'
import { arrangeOlderRooms } from '@/mixins/hotel/detail/olderRooms'
import { givenTop, leaveHotelSearch, reloadPage, startService } from '../../../../../service/testing'
import { HotelDetail2Page } from './HotelDetail2Page'
import { recommendedLines, servicePolicyOf } from './parts/rateTexts'

let service: ReturnType<typeof startService>
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  return () => void vi.useRealTimers()
})

const abroad = { Hid: '3102001', isInternational: '1' }
async function open(query: Query) {
  const page = openPage(HotelDetail2Page, query)
  await page.fire('load')
  await page.fire('show')
  return page
}

test('abroad the rooms are asked for once, for checked dates and the stored rooms, and a rate is handed over', async () => {
  leaveHotelSearch({ CityId: '5_3102', Date: ['2026-04-01', '2026-04-03'] }, true)
  const page = await open(abroad)
  const [ArrivalDate, DepartureDate] = page.Date
  expect(ArrivalDate! >= '2026-05-10').toBe(true)
  expect(service.calls('room-price').map(({ body }) => body))
    .toMatchObject([{ ArrivalDate, DepartureDate, roomOccupancyList: [{ adultCount: 1, childAges: [], roomIndex: 1 }] }])

  await page.saveInternationalHotelPerson([{ personCount: 2 }, { personCount: 1 }])
  expect(getHotelSearch(true)).toMatchObject({ CityId: '5_3102', Date: page.Date, rooms: [{ personCount: 2 }, { personCount: 1 }] })
  const rate = page.roomList[0]!.PolicyInfos[1]!
  page.toCreateOrder(rate)
  expect(givenTop(bookedRoom)).toMatchObject({
    HotelId: '3102001',
    ArrivalDate,
    DepartureDate,
    Days: page.hotelShowDate.days,
    PolicyPriceInfo: { PolicyId: '3102001-1-breakfast', UnitPrice: rate.avgPrice!.inclusive },
    SupplierType: rate.SupplierType,
    minCount: 1,
    Name: '大床房',
  })
  expect(addressOf(currentPage()!)).toBe('/pages/product2.0/hotel/writeOrder/writeOrder?ispoint=0&isInternational=1')
})

test('a reload keeps the days chosen for a hotel abroad, also where its page was not told that it lies there', async () => {
  const page = await open({ Hid: abroad.Hid })
  page.dateControlCheck({ ...page.stay!, fullDate: ['2026-05-20', '2026-05-22'] })
  const again = reloadPage(page, HotelDetail2Page)
  await again.loaded
  expect(again.page.Date).toEqual(['2026-05-20', '2026-05-22'])
})

test('the rooms follow the day: at home until six in the morning, abroad for a day longer', async () => {
  const ends = [[{ Hid: '321001' }, '2026-05-12T05:59', '2026-05-12T06:00'], [abroad, '2026-05-12T23:59', '2026-05-13T00:00']] as const
  for (const [query, now, last] of ends) {
    vi.setSystemTime('2026-05-11T21:00')
    leaveHotelSearch({ Date: ['2026-05-11', '2026-05-12'] }, 'isInternational' in query)
    const page = await open(query)
    vi.setSystemTime(now)
    await page.fire('show')
    expect([page.Date[0], dialogs.modals]).toEqual(['2026-05-11', []])
    vi.setSystemTime(last)
    await page.fire('show')
    expect([page.Date[0], dialogs.modals.length]).toEqual([last.slice(0, 10), 1])
    dialogs.modals = []
  }
})

test('a hotel that turns out to lie abroad is asked for again, and the earlier reply is dropped', async () => {
  const page = await open({ Hid: abroad.Hid })
  expect([service.calls('GetRoomList').length, service.calls('room-price').length, page.personCount]).toEqual([1, 1, 2])
  const rate = page.roomList[0]!.PolicyInfos[0]!
  expect(rate.avgPrice).toBeDefined()
  page.toCreateOrder(rate)
  expect(getHotelSearch(true).rooms).toEqual([{ personCount: 2 }])
})

test('only the latest request brings rooms, and a lost reply ends the wait', async () => {
  const page = await open({ Hid: '321002' })
  const arrive = service.slow('GetRoomList')
  const older = page.getList()
  await vi.waitFor(() => expect(service.calls('GetRoomList')).toHaveLength(2))
  service.failNext('GetRoomList')
  await page.getList()
  arrive()
  await older
  expect(page).toMatchObject({ showLoading: false, roomList: [], roomsFailure: '网络异常，请检查网络', areRoomsRefused: false })

  emitEvent('roomsOutdated')
  await page.fire('show')
  expect([page.roomList.length > 0, page.roomsFailure]).toEqual([true, undefined])
})

test('a hotel that is closed for a while says why', async () => {
  service.withTraits('hotel: closed')
  expect(await open({ Hid: '321002' })).toMatchObject({ areRoomsRefused: true, roomsFailure: '酒店装修中，暂停营业' })
})

test.each([
  ['321012', '1-plain', ['根据贵司政策，您不能预订该酒店。']],
  ['321001', '5-plain', ['根据贵司政策，您不能预订该房型。']],
  ['321001', '1-soldOut', []],
])('%s-%s is not booked', async (Hid, key, messages) => {
  service.withoutGaps()
  const page = await open({ Hid })
  const { route } = currentPage()!
  page.toCreateOrder(page.roomList.flatMap(room => room.PolicyInfos).find(({ PolicyId }) => PolicyId === `${Hid}-${key}`)!)
  expect([dialogs.modals.map(({ content }) => content), currentPage()!.route]).toEqual([messages, route])
})

test('the heart follows the service', async () => {
  const first = await open(abroad)
  await Promise.all([first.collectHotel(), first.collectHotel()])
  const page = await open(abroad)
  expect([first.detailData.HasCollection, page.detailData.HasCollection]).toEqual([true, true])

  service.failNext(SetCollectioHotel.address)
  await page.collectHotel()
  expect([page.detailData.HasCollection, dialogs.toast?.title]).toEqual([true, '网络异常，请检查网络'])
  // Now only the reply is lost.
  await $request({ apiName: SetCollectioHotel, params: { HotelId: abroad.Hid, ProductType: 1 } })
  service.failNext(SetCollectioHotel.address)
  await page.collectHotel()
  expect([page.detailData.HasCollection, dialogs.toast?.title]).toEqual([false, '取消收藏成功'])

  // The network is gone for a while, but the call has arrived.
  await $request({ apiName: SetCollectioHotel, params: { HotelId: abroad.Hid, ProductType: 1 } })
  for (const { address } of [SetCollectioHotel, GetHotelDetail]) service.failNext(address)
  await expect(page.collectHotel()).rejects.toBeNull()
  await page.collectHotel()
  expect([page.detailData.HasCollection, (await open(abroad)).detailData.HasCollection]).toEqual([true, true])
})

test('rates keep their first three tags, lose discounts only at home, and the last marked one is recommended', () => {
  const rate = { SalesPrice: 100, DiscountsPrice: 120, IsSelect: true, CheckInTag: '含早', FeelRefundTag: '免费取消', PolicyTags: [...'abcde'] }
  const rooms = [{ Id: 1, Name: '大床房', SalesPrice: 100, PolicyInfos: [...'1234'].map(PolicyId => ({ ...rate, PolicyId })) }]
  expect(arrangeOlderRooms(rooms)).toMatchObject({
    roomList: [{ otherPolicyCount: 1 }],
    recommendPolicy: { PolicyId: '4', showPrice: 0, tempTagList: ['含早', '免费取消', 'a'] },
  })
  expect(arrangeOlderRooms(rooms, true).recommendPolicy!.showPrice).toBe(100)
})

test.each<[Partial<Rate>, string, string?]>([
  [{ ExtraBonusPointsAmount: 5, PriceTag: '会员价' }, 'points', 'last'],
  [{ ExtraBonusPointsAmount: 5 }, 'last', undefined],
  [{ TicketType: '专票', PriceTag: '协议价', BonusPointsAmount: 9 }, 'tags', 'points'],
  [{ TicketType: '专票', BonusPointsAmount: 9 }, 'points', undefined],
  [{}, 'points', undefined],
])('the recommended rate %j has its price in the line of %s', (rate, price, coupons) => {
  expect(recommendedLines(rate as Rate)).toMatchObject({ price, coupons })
})

test('the service policy adds the confirmation and the promotions without touching the rate', async () => {
  service.withoutGaps()
  const rate = (await open(abroad)).roomList[0]!.PolicyInfos[1]!
  servicePolicyOf(rate, true)
  expect(servicePolicyOf(rate, true).map(({ Head }) => Head)).toEqual(['取消规则', '非立即确认', '促销福利'])
})
