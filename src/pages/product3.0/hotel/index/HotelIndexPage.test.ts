import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, type Opened, openPage, pages, type Query, updateShown } from '@/kit/page'
import { phone } from '@/kit/phone'
import { dateRange } from '@/common/calendar/dateRange'
import { validateTripFormIsEqualDateAndStart } from '@/common/endpoints/applications/applications'
import { GetTravelStandardRewardRule, HotelSearch, RecommendDataCity } from '@/common/endpoints/hotel/search'
import { getHotelSearch } from '@/common/hotel/search'
import { pickedSide } from '@/common/hotel/side'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { useSearchStore } from '@/common/store/search'
import { leaveHotelSearch, leaveSettings, okFields, reloadPage, startService } from '../../../../../service/testing'
import { HotelIndexPage } from './HotelIndexPage'

let service: ReturnType<typeof startService>
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

function start(now: string) {
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
  service.signIn('traveller')
  leaveHotelSearch({ CityId: '5_321', CityName: '上海', Date: ['2026-03-18', '2026-03-20'] })
}
beforeEach(() => start('2026-03-16T10:00:00'))

let page: Opened<ReturnType<typeof HotelIndexPage>>
afterEach(() => page.close())

async function open(query: Query = {}) {
  page = openPage(HotelIndexPage, query, 'pages/product3.0/hotel/index/index')
  await page.fire('load')
  updateShown(false)
  await pass()
  updateShown()
  await pass(1000)
}

const here = () => addressOf(currentPage()!)
const home = /^\/pages\/product3.0\/hotel\/index/
const searches = () => service.calls(HotelSearch.address).map(({ body }) => body)

test('both sides are kept, and the one that shows is the current one', async () => {
  await open()
  expect(GetSettings()).toMatchObject({
    isInternationalHotel: false,
    HotelSearchData: { CityId: '5_321', DestId: '5_321', Date: ['2026-03-18', '2026-03-20'], Rank: 1 },
    internationalHotelSearchData: { Date: ['2026-03-16', '2026-03-17'], rooms: [{ personCount: 1 }] },
  })

  page.handleInternationalTab({ key: '1' })
  page.international.setInternationalRoomPerson([{ personCount: 2 }, { personCount: 1 }, { personCount: 3 }])
  page.international.savePriceAndStar([3, 5])
  expect(page.international.PriceAndStarText).toBe('三钻/舒适、五钻/豪华')
  expect(GetSettings()).toMatchObject({ isInternationalHotel: true, internationalHotelSearchData: { rooms: { length: 3 }, Stars: [3, 5] } })
})

test('the side of a city that is picked opens, also where the phone has ended the app meanwhile', async () => {
  await open()
  page.domestic.getDest()
  pickedSide.give(true)
  navigateBack()
  await pass()
  expect([page.isInternational, GetSettings().isInternationalHotel]).toEqual([true, true])
  const again = reloadPage(page, HotelIndexPage, () => pickedSide.give(false, currentPage()))
  page = again.page
  await again.loaded
  expect([page.isInternational, GetSettings().isInternationalHotel]).toEqual([false, false])
})

test('keywords are looked up for the side that shows, whichever was saved last', async () => {
  await open()
  changeSettings({ isInternationalHotel: true })
  page.domestic.getBusiness()
  expect([here(), GetSettings().isInternationalHotel]).toEqual(['/pages/product3.0/hotel/business/business?isInternational=0', false])
})

test.each([
  ['its list', () => navigateTo('/pages/product3.0/hotel/list/list'), true],
  ['a page that may open another list', () => navigateTo('/pages/order3.0/triplist'), false],
  ['the way back', navigateBack, false],
])('what was asked ahead is for the form\'s own list: %s', async (_, leave, isHeld) => {
  await open()
  const { hotelList } = useSearchStore().modules
  expect(hotelList.searchResult).toMatchObject({ Code: expect.any(String) })
  leave()
  expect(!Array.isArray(hotelList.searchResult)).toBe(isHeld)
})

test('purpose and side outlast a reload', async () => {
  await open()
  page.travelBussinessType = 0
  page.handleInternationalTab({ key: '1' })
  ;({ page } = reloadPage(page, HotelIndexPage))
  expect([page.travelBussinessType, page.isInternational, GetSettings().bookingMethod]).toEqual([0, true, 0])
})

test('the list\'s first page is asked for ahead: once for a burst of changes, and never behind another page', async () => {
  await open()
  expect(searches()).toMatchObject([{ DestCode: '5_321', ArrivalDate: '2026-03-18', FilterList: [], IsTravelBussiness: 1 }])

  const bonus = useIndexHotelStore()
  const [rule] = bonus.savingBonusRuleInfo.Rules!
  bonus.setSavingBonus([{ ...rule!, IsSelected: true }])
  await pass(299)
  leaveHotelSearch({ IndexKey: { Id: '3_32102', Name: '外滩' } })
  await pass(299)
  expect(searches()).toHaveLength(1)
  await pass(1)
  expect(searches()[1]).toMatchObject({ FilterList: ['3_32102', rule!.Id] })

  page.travelBussinessType = 0
  await pass(300)
  expect(searches()[2]).toMatchObject({ FilterList: ['3_32102'], IsTravelBussiness: 0 })

  navigateTo('/pages/product3.0/hotel/list/list')
  leaveHotelSearch({ CityId: '5_53' })
  await pass(1000)
  expect(searches()).toHaveLength(3)
})

test('what a city offers shows under no other city', async () => {
  await open()
  expect(page.recommended.hotelName).toBe('云栖精选酒店')
  expect(page.recommended.businessDistrictList).toHaveLength(8)
  expect(page.oftenUsed.map(({ list }) => list.length)).toEqual([1, 2])
  expect(page.showSavingBonus).toBe(true)

  const arrive = service.slow(RecommendDataCity.address)
  leaveHotelSearch({ CityId: '5_425', CityName: '敦煌' })
  await pass(499)
  expect([page.recommended, page.oftenUsed, page.showSavingBonus]).toEqual([{}, [], false])
  arrive()
})

test('a district is taken as the keyword, and opens the list after half a second', async () => {
  await open()
  page.domestic.updateIndexKey({ businessDistrictCode: '3_32102', businessDistrictName: '外滩' })
  await pass(699)
  expect(here()).toMatch(home)
  await pass(1)
  expect(here()).toBe('/pages/product3.0/hotel/list/list')
  expect(getHotelSearch().IndexKey).toEqual({ Id: '3_32102', Name: '外滩' })
})

test('the phone is located for a member without a destination, and never against his choice', async () => {
  let arrive = () => {}
  phone.position = () => new Promise(resolve => (arrive = () => resolve({ latitude: 39.9, longitude: 116.4 })))
  leaveHotelSearch({ CityId: '', CityName: '' })
  await open()
  leaveHotelSearch({ CityId: '5_321', CityName: '上海' })
  arrive()
  await pass()
  expect(getHotelSearch()).toMatchObject({ CityId: '5_321', postion: {} })

  void page.domestic.postion(true)
  await pass()
  arrive()
  await pass()
  expect(getHotelSearch()).toMatchObject({
    CityId: '5_53',
    CityName: '北京',
    postion: { Name: '13_北京', Location: [39.9, 116.4], CoordType: 'gcj02' },
  })

  phone.position = () => Promise.reject(new Error('no position'))
  await page.domestic.postion()
  expect(dialogs.toast).toBeUndefined()
  await page.domestic.postion(true)
  expect(dialogs.toast?.title).toBe('定位失败,请手动选择')
})

test('whoever stands in a district searches its city, around where the map has him', async () => {
  phone.position = async () => ({ latitude: 31.23, longitude: 121.57, type: 'wgs84' })
  await open()
  void page.domestic.postion(true)
  await pass()
  expect(getHotelSearch()).toMatchObject({
    CityId: '5_321',
    CityName: '上海',
    DestId: '4_32101',
    postion: { Name: '13_浦东新区', Location: [31.228, 121.5745], CoordType: 'gcj02' },
  })
  await pass(500)
  expect(searches().at(-1)).toMatchObject({ DestCode: '5_321', FilterList: ['13_浦东新区'], ClientLocation: '31.228,121.5745' })

  // Out at sea there is no city, and the chosen one stays.
  service.answerNext('Common/GetCurrentLocation', okFields({ Result: { Value: '', Name: '' } }))
  await page.domestic.postion(true)
  expect([getHotelSearch().CityId, dialogs.toast?.title]).toEqual(['5_321', '定位失败,请手动选择'])
})

// ---- days

test('at three in the morning the night that has begun can be searched, though both days read the same', async () => {
  start('2026-03-16T03:00:00')
  leaveHotelSearch({ Date: ['2026-03-15', '2026-03-16'] })
  await open()
  expect(page.domestic.stay).toMatchObject({ simpleDate: ['03月16日', '03月16日'], week: ['今天凌晨', '今天'], dateCount: 1 })
  void page.domestic.toHotelList()
  await pass(200)
  expect(here()).toBe('/pages/product3.0/hotel/list/list')
  expect(getHotelSearch().Date).toEqual(['2026-03-15', '2026-03-16'])
})

test('abroad a stay can begin yesterday, which the form keeps until the next day', async () => {
  await open()
  page.handleInternationalTab({ key: '1' })
  const { international } = page
  leaveHotelSearch({ CityId: '5_3187', CityName: '新加坡' }, true)
  international.ShowDateControlEvent()
  const yesterday = international.HotelDateJson!.dateList[0]!.days.find(({ fulldate }) => fulldate === '2026-03-15')!
  expect(yesterday.isBefore).toBe(false)
  international.dateControlCheck(dateRange('2026-03-16', '2026-03-15', '2026-03-17'))
  void international.toHotelList()
  await pass(200)
  expect(here()).toBe('/pages/product2.0/hotel/list/list')
  expect(getHotelSearch(true).Date).toEqual(['2026-03-15', '2026-03-17'])
  navigateBack()
  expect(getHotelSearch(true).Date).toEqual(['2026-03-15', '2026-03-17'])
  vi.setSystemTime('2026-03-17T10:00:00')
  updateShown(false)
  updateShown()
  expect(getHotelSearch(true).Date).toEqual(['2026-03-17', '2026-03-18'])
})

// ---- the checks before the list opens, in their order

const needsApplication: Settings = { IsNeedTravelBusinessOrderBefore: 1 }
const refused: Settings = { IsPermittedBookHotel: false, HotelCanNotBookingMsg: '贵公司暂未开通' }
const noAlipay: Settings = { DebitType: 6, enterpriseOpenStatus: 1, personalBindStatus: 0 }
const dayTrip = { Date: ['2026-03-18', '2026-03-18'] }
const everything = { ...needsApplication, ...refused, ...noAlipay }

test.each<[string, Settings, object, RegExp, boolean]>([
  ['当天往返的出差行程无法预订酒店', everything, { ...dayTrip, CityId: '' }, home, false],
  ['请选择目的地', everything, { CityId: '' }, home, false],
  ['', everything, {}, /businessCard\?type=1$/, false],
  ['贵公司暂未开通', { ...needsApplication, ...refused }, {}, home, true],
  ['请选择出差单', needsApplication, {}, home, true],
  ['', {}, {}, /hotel\/list\/list$/, true],
])('the list waits for: "%s"', async (message, settings, search, address, isEmptied) => {
  leaveHotelSearch(search)
  await open()
  useCommonStore().setNeedTravelFormVuex(2)
  changeSettings({ ...settings, HotelConditions: ['old'] } as Settings)
  const searched = page.domestic.toHotelList()
  await pass(200)
  await searched
  expect([dialogs.toast?.title, ...dialogs.modals.map(({ content }) => content)].filter(Boolean).join()).toBe(message)
  expect(here()).toMatch(address)
  expect(GetSettings()).toHaveProperty('HotelConditions', isEmptied ? [] : ['old'])
})

test('a private search is free of the enterprise\'s rules', async () => {
  await open({ isPrivate: '1' })
  useCommonStore().setNeedTravelFormVuex(2)
  changeSettings(everything)
  expect([page.needTravelForm, page.showSavingBonus, service.calls(GetTravelStandardRewardRule.address)]).toEqual([0, false, []])
  void page.domestic.toHotelList()
  await pass(200)
  expect(here()).toBe('/pages/product3.0/hotel/list/list')
})

test('an application that does not cover the search is told; one that does opens the hotel that was guessed', async () => {
  await open()
  useCommonStore().setNeedTravelFormVuex(2)
  changeSettings(needsApplication)
  page.domestic.processInstanceId = 'SQ20260001'
  void page.domestic.toHotelList()
  await pass(200)
  expect(dialogs.toast?.title).toContain('目的城市是北京')

  leaveHotelSearch({ CityId: '5_53', CityName: '北京', Date: ['2026-03-19', '2026-03-21'] })
  page.domestic.reloadParam()
  void page.domestic.toHotelList(53009)
  await pass(200)
  expect(here()).toBe('/pages/product3.0/hotel/detail/detail?Hid=53009&isInternational=0')
})

test('the side that shows takes the days of an application that the other side has looked up', async () => {
  await open()
  page.international.processInstanceId = 'SQ20260003'
  leaveHotelSearch({ CityId: '5_53', CityName: '北京', Date: ['2026-03-19', '2026-03-21'] })
  page.takeApplication(page.international, false)
  const { processInstanceId, Date } = page.domestic
  expect([page.isInternational, processInstanceId, Date]).toEqual([false, 'SQ20260003', ['2026-03-19', '2026-03-21']])
})

test('what is booked from the page of keywords is booked under the application that was chosen', async () => {
  await open()
  useCommonStore().setNeedTravelFormVuex(1)
  page.domestic.processInstanceId = 'SQ20260001'
  page.domestic.getBusiness()
  expect(currentPage()!.matter.ProcessInstanceId).toBe('SQ20260001')
})

test('two taps open one list, and none opens over another page', async () => {
  const { length } = pages
  await open()
  for (const _ of [1, 2]) void page.domestic.toHotelList()
  await pass(200)
  expect(pages).toHaveLength(length + 2)
  navigateBack()

  useCommonStore().setNeedTravelFormVuex(2)
  leaveSettings({ ...needsApplication, ProcessInstanceId: 'SQ20260001' })
  page.domestic.processInstanceId = 'SQ20260001'
  const arrive = service.slow(validateTripFormIsEqualDateAndStart.address)
  void page.domestic.toHotelList()
  await pass(200)
  navigateTo('/pages/product3.0/hotel/destination/city')
  arrive()
  await pass()
  expect(here()).toBe('/pages/product3.0/hotel/destination/city')
})
