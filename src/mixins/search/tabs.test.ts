import { reactive } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { GetTravelArea } from '@/common/endpoints/applications/applications'
import { GetCommonCurrentLocation } from '@/common/endpoints/cities/location'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { globalData } from '@/common/globalData'
import { getHotelSearch } from '@/common/hotel/search'
import { fieldsIn, searchPicked } from '@/common/hotel/searchForm'
import { changeSettings, GetSettings } from '@/common/settings'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { leaveHotelSearch, leaveSettings, okFields, reloadPage, startService } from '../../../service/testing'
import type { FlightPlace } from './bookingSearch'
import { FlightSearchFormMixin } from './flightSearch'
import { flightTabMixin } from './flightTab'
import { hotelTabMixin } from './hotelTab'
import { homeProductLineMixin } from './productLines'
import { trainSearchMixin } from './trainSearch'

let service: ReturnType<typeof startService>
beforeEach(async () => {
  service = startService({ now: '2026-03-16T10:00:00+08:00' })
  globalData.clockLag = service.world.clock.now().valueOf() - Date.now()
  // The newest forms would ask her for an application first.
  service.signIn('applicant')
  await getCustomerIndexInfo()
})

const host = (isInternational = false) =>
  ({ isInternational: () => isInternational, isTravelBussiness: () => 1, processInstanceId: () => '', open() {} })
const opened = () => addressOf(currentPage()!)

function openHotelTab(isInternational = false, own = host(isInternational)) {
  const tab = openPage(() => reactive(hotelTabMixin(own)))
  tab.reloadParam()
  return tab
}

test('the hotel tab needs a destination but no application, and books for the purpose of its home', async () => {
  leaveSettings({ bookingMethod: 0, ProcessInstanceId: 'old' })
  const tab = openHotelTab()
  await tab.toHotelList()
  expect(dialogs.toast?.title).toBe('请选择目的地')
  leaveHotelSearch({ CityId: '5_321', CityName: '上海' })
  await tab.toHotelList()
  expect([opened(), GetSettings().bookingMethod, GetSettings().ProcessInstanceId]).toEqual(['/pages/product3.0/hotel/list/list', 0, ''])
})

test.each([
  [[150, 300], '￥150-300/四星/准五'],
  [[200, 800], '四星/准五'],
])('the price %j shows when chosen; after a reload the summary is %s', (Price, summary) => {
  const tab = openHotelTab()
  tab.savePriceAndStar({ Price, Stars: [4] })
  expect(tab.PriceAndStarText).toBe(`￥${Price.join('-')}/四星/准五`)
  tab.reloadParam()
  expect([tab.PriceAndStarText, getHotelSearch().Price]).toEqual([summary, Price])
})

test('a search abroad starts from the domestic days', () => {
  leaveHotelSearch({ Date: ['2026-03-20', '2026-03-22'] })
  expect(openHotelTab(true).Date).toEqual(['2026-03-20', '2026-03-22'])
})

const pickCity = (Name: string, CityId: string) => searchPicked(fieldsIn({ Name, Value: CityId, CityId }))

test.each([
  ['the city that was chosen meanwhile', () => leaveHotelSearch({ CityId: '5_32', CityName: '广州' })],
  ['the same city, chosen again', () => pickCity('北京', '5_53')],
  ['the keyword', () => leaveHotelSearch({ ...getHotelSearch(), IndexKey: { Id: '3_1', Name: '国贸' } })],
  ['the search with which he has gone on', () => navigateTo('/pages/product3.0/hotel/list/list')],
  ['the search from which he is back', () => {
    navigateTo('/pages/product3.0/hotel/list/list')
    navigateBack()
  }],
  ['the search that he has just begun', (tab: ReturnType<typeof openHotelTab>) => void tab.toHotelList()],
])('a late position leaves %s', async (_, goOn) => {
  leaveHotelSearch({ CityId: '5_53', CityName: '北京' })
  phone.position = async () => ({ latitude: 31.236, longitude: 121.505, type: 'gcj02' })
  const arrive = service.slow(GetCommonCurrentLocation.address)
  const tab = openHotelTab()
  const locating = tab.postion(true)
  goOn(tab)
  arrive()
  await locating
  expect(getHotelSearch().CityName).not.toBe('上海')
})

test.each([
  [false, '5_321'],
  [true, '5_3187'],
])('without a position or a city, abroad %s, the brands of %s are asked for', async (isInternational, DestCode) => {
  const tab = openHotelTab(isInternational)
  phone.position = () => Promise.reject(Object.assign(new Error('no signal'), { code: 2 }))
  await tab.postion(true)
  await vi.waitFor(() => expect(tab.Brand).not.toEqual([]))
  leaveHotelSearch({ CityId: '5_53', CityName: '北京' }, isInternational)
  await tab.postion(true)
  expect(service.calls(ScatteredGetHotelFilter.address).map(({ body }) => body.DestCode)).toEqual([DestCode])
})

const place = (cityId: number, international = false): FlightPlace => ({ cityId, airName: `城市${cityId}`, international })

test.each<[FlightPlace, FlightPlace, boolean, string]>([
  [{}, {}, false, '请选择出发城市'],
  [place(1), {}, false, '请选择目的地城市'],
  [place(401), place(401), false, '出发地和目的地不能相同'],
  [place(1), place(2, true), false, '请选择国内出发地和目的地'],
  [place(1), place(2), true, '请选择国际出发地或目的地'],
  [place(1), place(2), false, '/pages/product3.0/flight/list?lineType=1'],
  [place(1), place(2, true), true, '/pages/product2.0/national_flight/list/list_go_back'],
])('a round trip from %j to %j, abroad %s: %s', async (from, to, isInternational, outcome) => {
  changeSettings({ depAddressData: from, arrAddressData: to, depAddressDataInternational: from, arrAddressDataInternational: to })
  const tab = openPage(() => reactive(flightTabMixin(host(isInternational))))
  tab.reloadParam()
  tab.changeTab(1)
  await tab.toFlightList()
  expect(dialogs.toast?.title ?? opened()).toBe(outcome)
})

test('trains stay closed to whom they are not open, also where that was not known at his tap', async () => {
  service.signIn('traveller').customer.PermittedBook.Train = false
  const [tapDepat, tapArrive] = ['上海', '北京'].map(name => ({ name, cityName: name }))
  changeSettings({ IsUserNewExpense: undefined, tapDepat, tapArrive })
  await openPage(() => trainSearchMixin({ ...host(), dates: () => [] })).query()
  expect([opened(), dialogs.modals.length]).toEqual(['/pages/test', 1])
})

const row = { id: '' }
const under = { ...host(), processInstanceId: () => row.id, dates: () => [{ fulldate: '2026-03-20' }] }
test.each<[string, () => Promise<unknown>]>([
  ['hotels', () => openHotelTab(false, under).toHotelList()],
  ['flights on a home', () => {
    const tab = openPage(() => reactive(flightTabMixin(under)))
    tab.reloadParam()
    return tab.toFlightList()
  }],
  ['flights', () => openPage(() => FlightSearchFormMixin(under)).goToList()],
  ['trains', () => openPage(() => trainSearchMixin(under)).query()],
])('a search for %s goes under the application that its row has shown at the tap, and leaves none behind', async (_, search) => {
  const [tapDepat, tapArrive] = ['上海', '北京'].map(name => ({ name, cityName: name }))
  changeSettings({ depAddressData: place(1), arrAddressData: place(2), tapDepat, tapArrive })
  leaveHotelSearch({ CityId: '5_321', CityName: '上海' })
  row.id = 'A'
  const searching = search()
  const form = currentPage()!
  row.id = 'B'
  await searching
  expect([currentPage() === form, currentPage()!.matter.ProcessInstanceId, form.matter.ProcessInstanceId]).toEqual([false, 'A', ''])
})

const application = (ProcessInstanceId: string, ProductType = 0) => ({ ProcessInstanceId, ProductType })
const openLines = (...applications: ReturnType<typeof application>[]) =>
  openPage(() => reactive(homeProductLineMixin(0, () => applications)))
const chosenOf = (lines: ReturnType<typeof openLines>) => lines.productTypes.map(({ extendOrderNo }) => extendOrderNo.slice(-1)).join()

test('the only application is chosen for each line when it shows, and fills its search', async () => {
  const lines = openLines(application('SQ20260001'))
  lines.initApplyToOrder()
  await vi.waitFor(() => expect([chosenOf(lines), getHotelSearch().CityName, lines.reloads]).toEqual(['1,,,', '北京', 1]))
  lines.checkProductTypeHandle(1)
  await vi.waitFor(() => expect(GetSettings().arrAddressData?.cityName).toBe('北京'))
  expect(chosenOf(lines)).toBe('1,1,,')
  lines.deleteApplyInfo(5)
  expect(chosenOf(lines)).toBe('1,,,')
})

test.each([
  ['leave the search with which a list was opened', () => navigateTo('/pages/product3.0/hotel/list/list'), false],
  ['leave the search of a list on which a picker has opened', () => {
    navigateTo('/pages/product3.0/hotel/list/list')
    navigateTo('/pages/product3.0/hotel/destination/city')
  }, false],
  ['leave the search in which another city was picked', () => pickCity('上海', '5_321'), false],
  ['fill the search for which the phone has been located meanwhile', () => leaveHotelSearch({ CityId: '5_321' }), true],
  ['fill the search under a page that has none', () => navigateTo('/pages/order3.0/triplist'), true],
])('places that come late %s', async (_, goOn, isFilled) => {
  const Date = ['2026-03-17', '2026-03-18']
  leaveHotelSearch({ Date })
  const arrive = service.slow(GetTravelArea.address)
  openLines(application('SQ20260001')).initApplyToOrder()
  await vi.waitFor(() => expect(service.calls(GetTravelArea.address)).toHaveLength(1))
  goOn()
  arrive()
  await new Promise(resolve => setTimeout(resolve))
  expect(getHotelSearch().Date).toEqual(isFilled ? ['2026-03-19', '2026-03-21'] : Date)
})

test('an application abroad opens that side, with its places and days; one that was taken off stays off', async () => {
  leaveHotelSearch({ Date: ['2026-03-20', '2026-03-22'] })
  const lines = openLines(application('SQ20260001'))
  const arriveResponse = { Value: '5_3187', Name: '曼谷', CityName: '曼谷', CityId: 3187, MatchCityId: 3187, IsInternational: true }
  service.answerNext(GetTravelArea.address, okFields({ Result: { arriveResponse, departTime: '2026-04-01', arriveTime: '2026-04-03' } }))
  lines.initApplyToOrder()
  await vi.waitFor(() => expect(lines.isInternational).toBe(true))
  expect([openHotelTab(true).Date, getHotelSearch(true).CityName]).toEqual([['2026-04-01', '2026-04-03'], '曼谷'])

  lines.deleteApplyInfo(1)
  lines.checkProductTypeHandle(1)
  lines.checkProductTypeHandle(0)
  expect(chosenOf(lines)).toBe(',1,,')
})

test('each line keeps the side that its application has filled; the others follow the one that shows', async () => {
  const lines = openLines(application('SQ20260001', 1), application('SQ20260002', 5))
  const places = { arriveResponse: { Value: '5_3187', Name: '曼谷', CityName: '曼谷', CityId: 3187, IsInternational: true } }
  service.answerNext(GetTravelArea.address, okFields({ Result: places }))
  lines.initApplyToOrder()
  await vi.waitFor(() => expect(lines.isInternational).toBe(true))
  lines.checkProductTypeHandle(1)
  await vi.waitFor(() => expect(lines.isInternational).toBe(false))
  expect(lines.productTypes.map(({ isAbroad }) => isAbroad)).toEqual([true, false, false, false])
  lines.checkProductTypeHandle(0)
  expect(lines.isInternational).toBe(true)

  lines.deleteApplyInfo(5)
  lines.checkProductTypeHandle(1)
  expect(lines.isInternational).toBe(true)
  lines.changeInternationalTab(false)
  lines.checkProductTypeHandle(2)
  lines.changeInternationalTab(true)
  expect([lines.currentLineIndex, lines.isInternational]).toEqual([0, true])
})

test.each([false, true])('an application abroad brings its days also where that side has been open before; reload: %s', (isReloaded) => {
  const side = reactive({ isAbroad: true })
  const logic = () => reactive(hotelTabMixin({ ...host(), isInternational: () => side.isAbroad }))
  let tab = openPage(logic)
  const show = (isAbroad: boolean) => {
    side.isAbroad = isAbroad
    tab.reloadParam()
  }
  show(true)
  show(false)
  if (isReloaded) tab = reloadPage(tab, logic).page
  leaveHotelSearch({ Date: ['2026-03-20', '2026-03-22'] })
  show(true)
  expect(tab.Date).toEqual(['2026-03-20', '2026-03-22'])
  show(false)
  leaveHotelSearch({ Date: ['2026-03-25', '2026-03-27'] })
  leaveHotelSearch({ Date: ['2026-04-01', '2026-04-03'] }, true)
  show(true)
  expect(tab.Date).toEqual(['2026-04-01', '2026-04-03'])
})

test('a reload keeps each line\'s application, and what the user has changed of its search', async () => {
  const offered = [application('SQ20260001'), application('SQ20260002')]
  const logic = () => reactive(homeProductLineMixin(0, () => offered))
  const lines = openPage(logic)
  lines.initApplyToOrder()
  lines.selectApplyToOrder(offered[0]!)
  await vi.waitFor(() => expect(getHotelSearch().CityName).toBe('北京'))
  leaveHotelSearch({ CityId: '5_321', CityName: '上海' })
  const { page } = reloadPage(lines, logic)
  page.initApplyToOrder()
  await new Promise(resolve => setTimeout(resolve))
  expect([chosenOf(page), getHotelSearch().CityName, service.calls(GetTravelArea.address).length]).toEqual(['1,1,1,1', '上海', 1])
})

test('of two applications none is chosen, and one for a product stays with it', () => {
  const [hotel, flight] = [application('SQ20260001', 1), application('SQ20260002', 5)]
  const lines = openLines(hotel, flight, application('SQ20260003'))
  lines.initApplyToOrder()
  expect([chosenOf(lines), lines.productTypes.map(({ applyCount }) => applyCount)]).toEqual([',,,', [2, 2, 1, 1]])
  lines.selectApplyToOrder(hotel)
  lines.checkProductTypeHandle(2)
  expect(chosenOf(lines)).toBe('1,,3,')
  lines.selectApplyToOrder(application('SQ20260003'))
  expect(chosenOf(lines)).toBe('1,3,3,3')
})

test('channel 162 has no cars, and abroad there are no trains', () => {
  changeSettings({ RefId: '162' })
  const lines = openLines()
  lines.checkProductTypeHandle(2)
  lines.checkProductTypeHandle(3)
  expect([lines.currentLineIndex, dialogs.modals[0]?.content]).toEqual([2, '您的企业尚未开通用车功能'])
  lines.changeInternationalTab(true)
  expect(lines.currentLineIndex).toBe(0)
})
