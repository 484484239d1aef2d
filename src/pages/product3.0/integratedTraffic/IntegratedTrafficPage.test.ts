import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { computed } from 'vue'
import { dialogs } from '@/kit/dialogs'
import { addressOf, currentPage, navigateBack, type Opened, openPage, pages, type Query } from '@/kit/page'
import { GetCommonConfig } from '@/common/endpoints/app/config'
import { GetExternalOrderInfos, validateTripFormIsEqualDateAndStart } from '@/common/endpoints/applications/applications'
import { isPrivilegeStaffsApi } from '@/common/endpoints/member/customerIndex'
import { frequentlyUsedBusinessIndexApi } from '@/common/endpoints/member/frequentlyUsed'
// In the app it has been fetched ahead; here its import would outlast the set time.
import '@/common/members/asking'
import { getCustomerIndex } from '@/common/members/login'
import { productTypeConfig } from '@/common/products'
import { tellRefusal } from '@/common/refusals'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { applyDetail } from '@/components/applications/applyDetail'
import { searchRecordOf } from '@/mixins/search/trainRoute'
import { ok, okFields, refuse, reloadPage, startService } from '../../../../service/testing'
import { IntegratedTrafficPage } from './IntegratedTrafficPage'

let service: ReturnType<typeof startService>
let page: Opened<ReturnType<typeof IntegratedTrafficPage>>
const pass = (ms = 0) => vi.advanceTimersByTimeAsync(ms)
const here = () => addressOf(currentPage()!)
const sent = (address: string) => service.calls(address).map(({ body }) => body)
const days = () => page.dates.map(({ fulldate, week }) => `${fulldate.slice(5)} ${week}`)

beforeEach(() => {
  const now = '2026-03-16T10:00:00'
  vi.useFakeTimers({ now: new Date(now) })
  service = startService({ now })
})
afterEach(() => page.close())

async function open(query: Query, settings: Partial<Settings> = {}, member: 'traveller' | 'applicant' = 'traveller') {
  service.signIn(member)
  await getCustomerIndex()
  changeSettings(settings)
  page = openPage(IntegratedTrafficPage, { fromHomePage: '1', ...query }, 'pages/product3.0/integratedTraffic/index')
  await Promise.all([page.fire('load'), page.fire('show')])
  await pass()
}

async function search() {
  void Promise.resolve(page.handleSearch()).catch(tellRefusal)
  await pass(250)
}

const city = (cityId: number, airName: string, airCode: string, international = false) => ({ cityId, airName, airCode, international })
const [shanghai, beijing, tokyo] = [city(321, '上海', 'SHA'), city(53, '北京', 'BJS'), city(3124, '东京', 'TYO', true)]
const flights = { depAddressData: shanghai, arrAddressData: beijing }
const trains = {
  tapDepat: { CityId: 321, szm: 'SHA', name: '上海站', cityName: '上海', type: 'station', isStation: true },
  tapArrive: { CityId: 53, id: 10053, szm: 'BJS', name: '北京', cityName: '北京', type: 'city' },
} satisfies Settings

test('a reload keeps the tab, the purpose and the way back', async () => {
  await open({ productType: '6' })
  page.onTabClick({ key: 'domestic-flight' })
  page.handleTripTypeChange(1)
  page.travelBussinessType = 0
  const reloaded = reloadPage(page, IntegratedTrafficPage)
  page = reloaded.page
  await reloaded.loaded
  expect([page.tabActiveKey, page.dates.length, GetSettings().bookingMethod]).toEqual(['domestic-flight', 2, 0])
})

test.each<[Query, string, number, boolean]>([
  [{ productType: '6' }, 'train', 3, true],
  [{ productType: '6', isInternational: 'true' }, 'international-flight', 3, true],
  [{ productType: '7' }, 'domestic-flight', 3, true],
  [{ productType: '5', RefId: '188' }, 'domestic-flight', 2, true],
  [{ productType: '6', RefId: '188' }, 'train', 3, false],
])('%o opens %s', async (query, key, tabs, showTabHeader) => {
  await open(query)
  expect([page.tabActiveKey, page.tabItems.length, page.showTabHeader]).toEqual([key, tabs, showTabHeader])
})

test.each([
  [undefined, undefined, ['03-16 今天', '03-16 今天']],
  ['2026-03-01', '2026-03-16', ['03-16 今天', '03-17 明天']],
  ['2026-03-19', undefined, ['03-19 周四', '03-20 周五']],
  ['2026-03-18', '2026-03-18', ['03-18 后天', '03-18 后天']],
])('the stored days %s and %s show as %o', async (there, back, shown) => {
  service.signIn('traveller')
  changeSettings({ DepartDateFlightJson: { fulldate: there }, backDepartDateFlightJson: { fulldate: back } })
  page = openPage(IntegratedTrafficPage)
  page.handleTripTypeChange(1)
  expect(days()).toEqual(shown)
})

test('each tab has its own trip type, days and calendar', async () => {
  service.answerNext(GetCommonConfig.address, okFields({ FutureCanBookDays: 15, SystemDate: '2026-03-17 00:01:00' }))
  await open({ productType: '6' })
  expect(['2026-03-16', '2026-03-31', '2026-04-01'].map(page.calendarProps.disabledDate)).toEqual([true, false, true])
  expect(page.calendarProps.numMonths).toBe(1)
  page.handlePopupCalendarChange(['2026-03-25'])

  page.onTabClick({ key: 'domestic-flight' })
  page.handlePopupCalendarChange(['2026-03-21'])
  page.handleTripTypeChange(1)
  expect(page.calendarProps).toMatchObject({ numMonths: 12, selectedMark: ['去程', '返程'], defaultSelectedDate: ['2026-03-21', '2026-03-22'] })
  expect(page.cards).toBeUndefined()

  page.onTabClick({ key: 'train' })
  expect(page.calendarProps).toMatchObject({ range: false, defaultSelectedDate: ['2026-03-25'] })
  await pass()
  expect(page.cards!.oftenUsed.list).toMatchObject([{ name: 'G2 07:00出发', subName: '上海虹桥-北京南' }])
  page.onTabClick({ key: 'domestic-flight' })
  expect(page.dates).toHaveLength(2)
})

test('only the tab that shows is prefetched, and never under the list', async () => {
  await open({}, { ...flights, ...trains })
  await pass(300)
  page.handleTripTypeChange(1)
  await pass(300)
  expect(sent('Flight/GetFlightListV2')).toMatchObject([
    { DepartCityId: 321, DepartAirportName: '上海', ArriveAirportCode: 'BJS', DepartDate: '2026-03-16', IsNeedSearchTransfer: true },
    { IsNeedSearchTransfer: false },
  ])
  expect(sent('TrainTicket/GetTrainList')).toEqual([])

  page.forms['domestic-flight'].exchangeCity()
  await search()
  await pass(1000)
  expect(here()).toBe('/pages/product3.0/flight/list?lineType=1')
  navigateBack()
  page.onTabClick({ key: 'international-flight' })
  await pass(1000)
  expect(sent('Flight/GetFlightListV2')).toHaveLength(2)

  page.onTabClick({ key: 'train' })
  await pass(100)
  page.reloadParam()
  await pass(1000)
  for (const address of ['TrainTicket/GetTrainList', 'TrainTicket/SearchTransferTrains']) {
    expect(sent(address)).toMatchObject([{ DepartStationList: ['上海站'], ArriveStationList: ['不限'], RequestId: 1 }])
  }
})

test.each<[Partial<Settings>, Query, string]>([
  [{ arrAddressData: beijing }, {}, '请选择出发城市'],
  [{ depAddressData: shanghai }, {}, '请选择目的地城市'],
  [{ ...flights, arrAddressData: city(321, '上海浦东国际机场', 'PVG') }, {}, '出发地和目的地不能相同'],
  [{ ...flights, arrAddressData: tokyo }, {}, '请选择国内出发地和目的地'],
  [{ depAddressDataInternational: shanghai, arrAddressDataInternational: beijing }, { isInternational: 'true' }, '请选择国际出发地或目的地'],
  [{ tapDepat: trains.tapDepat }, { productType: '6' }, '请选择目的地'],
  [{ ...trains, tapDepat: trains.tapArrive }, { productType: '6' }, '出发地和目的地不能相同'],
])('search %# is refused', async (settings, query, message) => {
  await open(query, settings)
  await search()
  expect([dialogs.toast?.title, pages.length]).toEqual([message, 2])
})

test('an application abroad belongs to the tab for flights abroad', async () => {
  await open({}, {}, 'applicant')
  page.applications['domestic-flight'] = 'SQ20260001'
  page.takeApplication('domestic-flight', true)
  expect(page.tabActiveKey).toBe('international-flight')
  expect(page.applications).toEqual({ 'domestic-flight': '', 'international-flight': 'SQ20260001' })
})

test('the only application, at home, does not lead away from the search abroad', async () => {
  const only = { ProcessInstanceId: 'SQ20260001', ProductType: 0, BusinessTripReason: '', TravelList: [] }
  for (let chip = 0; chip < 2; chip++) service.answerNext(GetExternalOrderInfos.address, ok({ ProcessInstanceList: [only] }))
  await open({ isInternational: 'true' }, {}, 'applicant')
  openPage(() => (['domestic-flight', 'international-flight'] as const).map((tab) => {
    const chosen = computed({ get: () => page.applications[tab], set: id => (page.applications[tab] = id) })
    return applyDetail(productTypeConfig.flight, chosen, isAbroad => page.takeApplication(tab, isAbroad)).init()
  }))
  await pass(50)
  expect([page.tabActiveKey, page.applications]).toEqual([
    'international-flight',
    { 'domestic-flight': 'SQ20260001', 'international-flight': '' },
  ])
})

test('one flight place alone is not swapped', async () => {
  await open({}, { depAddressData: shanghai })
  page.forms['domestic-flight'].exchangeCity()
  expect(GetSettings().depAddressData).toEqual(shanghai)
})

test('a train search is handed over and remembered once; a swap takes the station along', async () => {
  const historyCityList1 = [...'ABCDEFGH'].map(dSzm => ({ dSzm, aSzm: 'BJS' })).concat({ dSzm: 'SHA', aSzm: 'BJS' })
  await open({ productType: '6' }, { ...trains, historyCityList1 })
  void page.handleSearch()
  await search()
  expect(pages.slice(2).map(addressOf)).toEqual(['/pages/product3.0/train/list?ispoint=0'])
  expect(searchRecordOf()).toMatchObject({ dId: 321, dName: '上海', DepartStationList: ['上海站'], aId: 10053 })
  expect(GetSettings().historyCityList1!.map(({ dSzm }) => dSzm).join('')).toBe('SHAABCDEFGH')

  navigateBack()
  page.forms.train.changeArea()
  await search()
  expect(searchRecordOf()).toMatchObject({ dId: 53, aId: 321, DepartStationList: ['不限'], ArriveStationList: ['上海站'] })
  expect(GetSettings().historyCityList1!.map(({ dSzm }) => dSzm).join('')).toBe('BJSSHAABCDEFG')
  expect(sent(frequentlyUsedBusinessIndexApi.address).at(-1)).toMatchObject({ departureCity: '53', departureCode: '', arrivalCode: 'SHA' })
})

test('a member who needs an application must choose one that fits, unless he travels privately', async () => {
  await open({}, flights, 'applicant')
  const forgetPrivilege = () => {
    changeSettings({ isPrivilegeStaffs: undefined })
    for (let call = 0; call < 2; call++) service.answerNext(isPrivilegeStaffsApi.address, refuse('暂无权限'))
  }
  forgetPrivilege()
  await search()
  expect(dialogs.toast?.title).toBe('暂无权限')
  await search()
  expect(dialogs.toast?.title).toBe('请选择出差单')

  page.applications['domestic-flight'] = 'SQ20260001'
  await search()
  expect(dialogs.toast?.title).toBe('预订日期不在出差单的日期内')
  page.handlePopupCalendarChange(['2026-03-19'])
  // Whose application fits needs no privilege.
  forgetPrivilege()
  await search()
  expect([here(), GetSettings().ProcessInstanceId]).toEqual(['/pages/product3.0/flight/list?lineType=0', 'SQ20260001'])

  navigateBack()
  expect(page.processInstanceId).toBe('SQ20260001')
  page.onTabClick({ key: 'train' })
  expect(page.processInstanceId).toBe('')
  page.onTabClick({ key: 'domestic-flight' })
  page.travelBussinessType = 0
  await search()
  expect([pages.length, GetSettings().ProcessInstanceId]).toEqual([3, ''])
  expect(sent(validateTripFormIsEqualDateAndStart.address)).toHaveLength(2)
})
