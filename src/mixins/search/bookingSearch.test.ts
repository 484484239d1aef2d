import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, navigateTo, openPage } from '@/kit/page'
import { GetTravelArea } from '@/common/endpoints/applications/applications'
import { GetUserBindInfo } from '@/common/endpoints/payment/alipay'
import { fieldsIn, searchPicked } from '@/common/hotel/searchForm'
import { productTypeConfig } from '@/common/products'
import { changeSettings, GetSettings } from '@/common/settings'
import { ok, okFields, refuse, reloadPage, startService, leaveSettings } from '../../../service/testing'
import { aliPayBindCheckMixin } from '@/mixins/payment/aliPayBindCheck'
import { applyDetail } from '@/components/applications/applyDetail'
import { currentDay, dateHelper } from '@/common/calendar/date'
import { dateRange } from '@/common/calendar/dateRange'
import { initShowDateView } from '@/common/calendar/singleDateCalendar'
import { saveTrainDay } from '@/mixins/dates/dateStrip'
import { hotelSearchMixin } from '@/mixins/hotel/hotelSearch'
import { type BookingSearchPage, bookingSearchMixin } from './bookingSearch'
import { flightCalendarMixin } from './flightCalendar'
import { trainDateMixin } from './trainDate'

const { hotel, flight, train } = productTypeConfig
const { address } = GetTravelArea
const application = 'SQ20260001'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16 10:00' })
  service.signIn('traveller')
})

/** A search page that notes what it is asked to load. */
function open(productType: number, more: Partial<BookingSearchPage> = {}) {
  const loaded: string[] = []
  const load = (name: string) => () => void loaded.push(name)
  const page = openPage(() => bookingSearchMixin({
    productType,
    loadDate: load('loadDate'),
    loadParam: load('loadParam'),
    checkDate: load('checkDate'),
    loadDest: load('loadDest'),
    getDate: load('getDate'),
    ...more,
  }))
  return { page, loaded }
}

test.each([
  [hotel, ['loadDate', 'loadParam'], ['loadDate', 'loadParam'], {
    HotelSearchData: { CityId: '5_53', CityName: '北京', Date: ['2026-03-19', '2026-03-21'] },
    isInternationalHotel: false,
  }],
  [flight, ['checkDate'], ['loadDest', 'checkDate'], {
    depAddressData: { airCode: 'SHA', airName: '上海', cityId: 321, cityName: '上海', international: false },
    arrAddressData: { airCode: 'BJS', airName: '北京', cityId: 53, cityName: '北京', international: false },
    DepartDateFlightJson: { fulldate: '2026-03-19' },
    backDepartDateFlightJson: { fulldate: '2026-03-21' },
  }],
  [train, ['getDate', 'loadParam'], ['getDate', 'loadParam'], {
    tapDepat: { type: 'city', isStation: false, CityId: 321, id: 321, cityName: '上海', name: '上海', szm: 'SHA' },
    tapArrive: { type: 'city', isStation: false, CityId: 53, id: 53, cityName: '北京', name: '北京', szm: 'BJS' },
    DepartDateTrainJson: { fulldate: '2026-03-19' },
  }],
])('product %i starts from its own search, or from the application', async (productType, own, fromApplication, settings) => {
  const { page, loaded } = open(productType)
  await page.getAreaByProcessInstanceCode(productType)
  expect([loaded.splice(0), page.isLoaded.value, service.calls(address)]).toEqual([own, true, []])

  leaveSettings({ ProcessInstanceId: application })
  await page.getAreaByProcessInstanceCode(productType)
  expect(loaded.splice(0)).toEqual(fromApplication)
  expect(GetSettings()).toMatchObject(settings)

  for (const fail of [() => service.failNext(address), () => service.answerNext(address, refuse('申请单已失效'))]) {
    fail()
    await page.getAreaByProcessInstanceCode(productType)
    expect(loaded.splice(0)).toEqual(own)
  }
})

test('a stay abroad leaves the search at home as it was; without a way back a flight has no second day', async () => {
  const { page } = open(hotel)
  const HotelSearchData = { CityId: '5_321', CityName: '上海' }
  leaveSettings({ HotelSearchData, ProcessInstanceId: application })
  const arriveResponse = { Value: '5_3187', Name: '新加坡', CityName: '新加坡', CityId: 3187, MatchCityId: 3187, IsInternational: true }
  service.answerNext(address, okFields({ Result: { arriveResponse, departTime: '2026-03-19' } }))
  await page.getAreaByProcessInstanceCode(hotel)
  expect(GetSettings()).toMatchObject({
    HotelSearchData,
    internationalHotelSearchData: { CityId: '5_3187', CityName: '新加坡', Date: ['2026-03-19'] },
    isInternationalHotel: true,
  })

  service.answerNext(address, okFields({ Result: { arriveResponse, departTime: '2026-03-19' } }))
  await page.getAreaByProcessInstanceCode(flight)
  const { depAddressData, arrAddressDataInternational, backDepartDateFlightJson } = GetSettings()
  expect([depAddressData, arrAddressDataInternational?.cityName, backDepartDateFlightJson]).toEqual([undefined, '新加坡', {}])
})

test('an application chosen in its row fills the search, which stays as it is where the places do not come or he has left', async () => {
  const chosen = ref<string>()
  const searchFilled = vi.fn()
  const row = openPage(() => applyDetail(hotel, chosen, searchFilled))
  service.failNext(address)
  await row.selectApplyCallback({ ProcessInstanceId: application })
  expect([chosen.value, GetSettings().HotelSearchData, dialogs.toast?.title]).toEqual([undefined, undefined, '网络异常，请检查网络'])
  const arrive = service.slow(address)
  const left = row.selectApplyCallback({ ProcessInstanceId: application })
  navigateTo('/pages/product3.0/hotel/list/list')
  arrive()
  await left
  expect([chosen.value, GetSettings().HotelSearchData]).toEqual([undefined, undefined])
  navigateBack()
  await row.selectApplyCallback({ ProcessInstanceId: application })
  expect([chosen.value, GetSettings().HotelSearchData?.CityName, searchFilled.mock.calls]).toEqual([application, '北京', [[false]]])
})

test('a late answer counts for nothing once the page asks again or is left', async () => {
  leaveSettings({ ProcessInstanceId: application })
  const { page, loaded } = open(hotel)
  const arrive = service.slow(address)
  const late = page.getAreaByProcessInstanceCode(hotel)
  leaveSettings({ ProcessInstanceId: '' })
  await page.getAreaByProcessInstanceCode(hotel)
  arrive()
  await late
  leaveSettings({ ProcessInstanceId: application })
  const arriveAgain = service.slow(address)
  const left = page.getAreaByProcessInstanceCode(hotel)
  page.close()
  arriveAgain()
  await left
  expect([loaded, GetSettings().HotelSearchData]).toEqual([['loadDate', 'loadParam'], undefined])
})

test('places that were picked while or after the application came stand, also after a reload', async () => {
  leaveSettings({ ProcessInstanceId: application })
  const logic = () => bookingSearchMixin({ productType: flight })
  const page = openPage(logic)
  const pick = (cityName: string, field = 'arrAddressData') => changeSettings({ [field]: { cityId: 226, airName: cityName, cityName } })
  for (const [city, field] of [['广州', 'arrAddressData'], ['东京', 'arrAddressDataInternational']] as const) {
    const arrive = service.slow(address)
    const late = page.getAreaByProcessInstanceCode(flight)
    pick(city, field)
    arrive()
    await late
    expect([GetSettings()[field]?.cityName, GetSettings().arrAddressData?.cityName]).toEqual([city, '广州'])
  }
  await page.getAreaByProcessInstanceCode(flight)
  expect(GetSettings().arrAddressData?.cityName).toBe('北京')
  pick('成都')
  await reloadPage(page, logic).page.getAreaByProcessInstanceCode(flight)
  expect(GetSettings().arrAddressData?.cityName).toBe('成都')
})

test.each(['before', 'after'])('a city that he picks while the places are on their way stands: reload %s they come', async (when) => {
  leaveSettings({ ProcessInstanceId: application, HotelSearchData: { CityId: '5_321', CityName: '上海' } })
  const logic = () => bookingSearchMixin({ productType: hotel })
  const form = openPage(logic)
  const arrive = service.slow(address)
  const late = form.getAreaByProcessInstanceCode(hotel)
  searchPicked(fieldsIn({ Name: '成都', Value: '5_324', CityId: '5_324' }))
  if (when === 'after') {
    arrive()
    await late
  }
  const { page } = reloadPage(form, logic)
  await page.getAreaByProcessInstanceCode(hotel)
  arrive()
  await late
  expect(GetSettings().HotelSearchData?.CityName).toBe('成都')
})

test.each([hotel, flight, train])('days that he picks while an application for product %i fills the search stand', async (productType) => {
  leaveSettings({ ProcessInstanceId: application })
  const form = openPage(() => ({
    search: bookingSearchMixin({ productType }),
    stay: hotelSearchMixin({ isInternational: () => false, isTravelBussiness: () => 1 }),
    flights: flightCalendarMixin({ open() {} }),
    trains: trainDateMixin(saveTrainDay),
  }))
  const arrive = service.slow(address)
  const late = form.search.getAreaByProcessInstanceCode(productType)
  const [today, start, end] = [0, 8, 10].map(days => dateHelper.add(currentDay(), days)) as [string, string, string]
  const days = dateRange(today, start, end)
  if (productType === hotel) form.stay.dateControlCheck(days)
  if (productType === flight) form.flights.dateControlCheck(days)
  if (productType === train) form.trains.checkDateEvent(initShowDateView(start, today))
  arrive()
  await late
  const { HotelSearchData, DepartDateFlightJson, backDepartDateFlightJson, DepartDateTrainJson, ...places } = GetSettings()
  expect(places[productType === train ? 'tapArrive' : 'arrAddressData']?.cityName ?? HotelSearchData?.CityName).toBe('北京')
  expect([...HotelSearchData?.Date ?? [], DepartDateFlightJson?.fulldate, backDepartDateFlightJson?.fulldate, DepartDateTrainJson?.fulldate]
    .filter(day => !!day)).toEqual(productType === train ? [start] : [start, end])
})

test.each<[number, object, 'goes on' | 'is told' | 'binds']>([
  [1, {}, 'goes on'],
  [6, {}, 'is told'],
  [6, { enterpriseOpenStatus: 1, personalBindStatus: 0 }, 'binds'],
  [6, { enterpriseOpenStatus: 1, personalBindStatus: 1 }, 'goes on'],
])('a member with debit type %i and the binding %j %s', async (DebitType, binding, what) => {
  changeSettings({ DebitType })
  service.answerNext(GetUserBindInfo.address, ok(binding))
  expect(await aliPayBindCheckMixin().checkNeedBindALiPay()).toBe(what === 'goes on')
  expect(dialogs.modals[0]?.content).toBe(what === 'is told' ? '请联系您的企业管理员开通“支付宝(单位代付)”' : undefined)
  expect(currentPage()?.route === 'pages/index2.0/businessCard').toBe(what === 'binds')
})
