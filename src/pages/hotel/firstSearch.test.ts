import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage, type Query } from '@/kit/page'
import { phone } from '@/kit/phone'
import { HotelSearch, ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { getHotelSearch } from '@/common/hotel/search'
import { changeSettings, GetSettings } from '@/common/settings'
import { leaveHotelSearch, leaveSettings, refuse, startService } from '../../../service/testing'
import { HotelDestinationV1Page } from './destination/HotelDestinationV1Page'
import { HotelListPage } from './list/HotelListPage'
import { HotelIndexPage } from './index/HotelIndexPage'

let service: ReturnType<typeof startService>
const shanghai = { CityId: '5_321', CityName: '上海', Date: ['2026-05-12', '2026-05-14'] }

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService({ now: '2026-05-11 09:00' })
  service.signIn('traveller')
  changeSettings({ IsPermittedBookHotel: true, IsPermittedBookInternationalHotel: true })
  phone.position = () => Promise.reject(new Error('no position'))
})
afterEach(() => void vi.useRealTimers())

async function open<Logic extends object>(logic: () => Logic, query: Query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  await page.fire('show')
  return page
}

test('the home falls back to a city on each side, and a brand opens the list with it', async () => {
  const page = await open(HotelIndexPage)
  await vi.waitFor(() => expect(page.Brand).not.toEqual([]))
  expect([page.search.CityName, dialogs.toast?.title]).toEqual(['上海', undefined])
  await page.postion(true)
  expect(dialogs.toast?.title).toBe('定位失败,请手动选择')

  page.toList(page.Brand[0])
  expect([currentPage()!.route, getHotelSearch().IndexKey!.Id]).toEqual(['pages/product3.0/hotel/list/list', page.Brand[0]!.Value])
  leaveHotelSearch({ Date: ['2026-05-20', '2026-05-22'] })
  await page.fire('show')
  expect([page.Date, getHotelSearch().Date![0]]).toEqual([['2026-05-20', '2026-05-22'], '2026-05-20'])
  expect(service.calls(ScatteredGetHotelFilter.address)).toHaveLength(1)

  page.switchNav(true)
  page.savePriceAndStar({ Price: [250, 350], Stars: [4] })
  expect([page.search.CityName, page.PriceAndStarText, getHotelSearch().Stars]).toEqual(['曼谷', '￥250-350/四钻/高档', []])
})

test('brands that are refused say why', async () => {
  service.answerNext(ScatteredGetHotelFilter.address, refuse('暂无协议品牌'))
  const page = await open(HotelIndexPage)
  await vi.waitFor(() => expect(dialogs.toast?.title).toBe('暂无协议品牌'))
  expect([page.Brand, page.areBrandsKnown]).toEqual([[], true])
})

test('the address may name another city than the phone is in', async () => {
  phone.position = async () => ({ latitude: 31.23, longitude: 121.47, type: 'gcj02' })
  const page = await open(HotelIndexPage, { cityId: '5_53', cityName: '北京' })
  await vi.waitFor(() => expect(page.search).toMatchObject({ CityId: '5_53', CityName: '北京' }))
  expect(getHotelSearch().postion).toEqual({})
})

test('a member who may book no hotels searches abroad and privately', async () => {
  leaveSettings({ IsPermittedBookHotel: false, IsPermittedBookInternationalHotel: false, bookingMethod: 1 })
  const page = await open(HotelIndexPage)
  page.toList()
  expect([GetSettings().bookingMethod, currentPage()!.route]).toEqual([0, 'pages/product2.0/hotel/list/list'])
})

test.each([
  ['上海，陆家嘴', '3_32101', { CityName: '上海', DestId: '3_32101', DestName: '陆家嘴', IndexKey: { Id: '3_32101', Name: '陆家嘴' } }],
  ['黄浦区', '4_32102', { CityName: '黄浦区', DestId: '4_32102', DestName: '黄浦区', IndexKey: { Id: '4_32102' } }],
  ['上海', '5_321', { CityName: '上海', DestId: '', DestName: '', IndexKey: { Id: '6_1' } }],
])('the destination %s becomes the search', async (Name, Value, stored) => {
  leaveHotelSearch({ ...shanghai, DestId: '4_1', DestName: '旧', IndexKey: { Id: '6_1', Name: '品牌' } })
  const page = await open(HotelDestinationV1Page, { isInternational: 'false' })
  page.checkCity({ Name, Value, CityId: '5_321' })
  expect(getHotelSearch()).toMatchObject(stored)
})

test('destinations abroad have a history of their own, of eight different ones', async () => {
  const page = await open(HotelDestinationV1Page, { isInternational: 'true' })
  const cities = page.book.hot
  for (const city of [...cities, cities[4]!]) page.checkCity(city)
  expect(page.historyCityList.map(({ Name }) => Name)).toEqual([4, 8, 7, 6, 5, 3, 2, 1].map(index => cities[index]!.Name))
  expect([GetSettings().isInternationalHotel, GetSettings().hotelHistoryCityList412]).toEqual([true, undefined])
})

test('the first list asks for one page, with a coupon\'s chip, and also when the filters fail', async () => {
  leaveHotelSearch(shanghai)
  leaveSettings({ hotelCouponFilter: '17_2' })
  await open(HotelListPage)
  service.failNext(ScatteredGetHotelFilter.address)
  const page = await open(HotelListPage)
  expect(service.calls(HotelSearch.address).map(({ body }) => body.FilterList)).toEqual([['17_2'], []])
  expect([page.filterFailure, page.hotelList.length, page.recommendList.length]).toEqual(['网络异常，请检查网络', 10, 0])
})

test('back from a hotel the first list is for the days that were chosen there, on which the next one opens', async () => {
  leaveHotelSearch(shanghai)
  const page = await open(HotelListPage)
  const Date = ['2026-05-20', '2026-05-22']
  leaveHotelSearch({ Date })
  changeSettings({ isHotelDetailBack: true })
  await page.fire('show')
  expect([page.Date, service.calls(HotelSearch.address).at(-1)!.body.ArrivalDate]).toEqual([Date, Date[0]])
})
