import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { emitEvent } from '@/kit/events'
import { currentPage, navigateBack, openPage, pages } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { changeSettings, GetSettings } from '@/common/settings'
import { useSearchStore } from '@/common/store/search'
import { entriesOf } from '@/mixins/flight/conditions'
import { type ChosenFlights, chosenFlights } from '@/mixins/flight/handOver'
import { changeCabinMixin } from '@/mixins/flight/order/changeCabin'
import { chosenFor } from '@/mixins/pickers/picker'
import { answerRow, enterPage, givenTop, okFields, openGiven, refuse, reloadPage, startService } from '../../../../service/testing'
import { FlightDetail3Page } from './FlightDetail3Page'
import { FlightList3Page } from './FlightList3Page'
import { FlightWriteOrder3Page } from './writeOrder/FlightWriteOrder3Page'

let service: ReturnType<typeof startService>
const place = (cityId: number, cityName: string, airCode: string) => ({ cityId, cityName, airName: cityName, airCode })
const [shanghai, beijing, kashgar] = [place(321, '上海', 'SHA'), place(53, '北京', 'BJS'), place(461, '喀什', 'KHG')]
const [listCall, checkCall, cabinsCall] = ['Flight/GetFlightListV2', 'Flight/ValidateFlightOrder', 'Flight/GetFlightSeatList']
const sent = (address: string) => service.calls(address).at(-1)!.body

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService()
  service.signIn('traveller')
  changeSettings({
    depAddressData: shanghai,
    arrAddressData: beijing,
    DepartDateFlightJson: { fulldate: '2026-05-12' },
    backDepartDateFlightJson: { fulldate: '2026-05-12' },
  })
  await $dataManager.setCacheData('configure', { showSuperEconomy: true })
})
afterEach(() => void vi.useRealTimers())

/** `out`: what has been chosen for the way out. */
async function openList(lineType = 0, out: ChosenFlights = {}) {
  const list = openGiven(chosenFlights, out, () => FlightList3Page(), { lineType: `${lineType}` })
  await list.fire('load')
  return list
}
type List = Awaited<ReturnType<typeof openList>>
const loaded = (list: List) => vi.waitFor(() => expect(list.isLoaded).toBe(true))
const numbers = (list: List) => list.flightList1.map(({ FlightNo }) => FlightNo)

/** In the place of the page that the list has just opened. */
async function openDetail() {
  const detail = enterPage(FlightDetail3Page)
  await detail.fire('load')
  const cabin = (id: string) => detail.cabins.tabItems.flatMap(({ list }) => list).find(({ PolicyId }) => `${PolicyId}`.endsWith(`:${id}`))!
  return { detail, cabins: detail.cabins, cabin, book: (id: string, addOns?: number[]) => detail.cabins.handleBooking(cabin(id), addOns) }
}

async function openFlight(no: string, lineType = 0, out?: ChosenFlights) {
  const list = await openList(lineType, out)
  list.jumpDetail(list.flightList1.find(({ FlightNo }) => !no || FlightNo === no)!)
  return { list, ...await openDetail() }
}

async function readDialog() {
  const modal = await vi.waitUntil(() => dialogs.modals[0])
  modal.close({ confirm: true, cancel: false })
  return modal.content
}

describe('the list', () => {
  test('folds shared flights, shapes the rows and shows ten at a time', async () => {
    const list = await openList()
    expect(currentPage()!.title).toBe('上海 - 北京')
    expect(list.flightList1[1]).toMatchObject({ DepartAirport: '虹桥', LastTime: '2h20m', shareFlights: [{ FlightNo: 'FM9101' }, {}] })
    expect(list.flightList1.at(-1)).toMatchObject({ days: 1, ArriveDateStr: '05-13', IsMainDepart: false })
    expect(list.flightInfoForTransferList.at(-1)!.FlightInfoForTransferList[1]!.days).toBe(1)
    for (const count of [10, 20, 23, 23]) {
      expect(list.shownFlights).toHaveLength(count)
      await list.fire('reachBottom')
    }
    for (const [value, Rank] of [[2, 3], [2, 2], [0, 0], [0, 1]]) {
      await list.handleFilter({ type: 1, value })
      expect(sent(listCall).Rank).toBe(Rank)
    }
    expect([list.shownFlights.length, numbers(list)[0]]).toEqual([10, 'CZ8890'])
  })

  test.each([
    ['the same search', {}, 0, 1],
    ['another day', { DepartDate: '2026-05-13' }, 0, 2],
    ['the last list\'s filter', { AirlineCodeList: ['MU'] }, 0, 2],
    ['a one-way search on a round trip', {}, 1, 2],
  ])('takes over what the form has asked for ahead only when it fits: %s', async (_, more, lineType, calls) => {
    const route = { DepartCityId: 321, DepartAirportCode: 'SHA', DepartAirportName: '上海', ArriveCityId: 53, ArriveAirportCode: 'BJS' }
    const params = { ...route, ArriveAirportName: '北京', DepartDate: '2026-05-12', IsNeedSearchTransfer: true, ...more }
    useSearchStore().SET_SEARCH_PARAMS({ module: 'flightList', params })
    void useSearchStore().fetchData('flightList')
    expect(numbers(await openList(lineType))).toHaveLength(23)
    expect(service.calls(listCall)).toHaveLength(calls)
  })

  test('the newest search wins, and a failure leaves no old rows', async () => {
    const list = await openList()
    const arrive = service.slow(listCall)
    const older = list.handleFilter({ type: 2, value: 4 })
    list.handleTitleSearchChange(true)
    for (const [type, picked] of [[2, kashgar], [1, shanghai]] as const) {
      list.handleSelectCity(type)
      answerRow(picked)
      navigateBack()
      await list.fire('show')
    }
    await list.handleTitleSearchConfirm()
    arrive()
    await older
    expect(list).toMatchObject({ arriveName: '喀什', flightList1: [], flightInfoForTransferList: [{}] })

    service.answerNext(listCall, refuse('系统繁忙'))
    await list.getFlightlist()
    expect(list).toMatchObject({ isLoaded: true, noDataMsg: '系统繁忙', flightInfoForTransferList: [] })
    service.failNext(listCall)
    await list.getFlightlist()
    expect(list).toMatchObject({ isLoaded: true, hasFailed: true, noDataMsg: '网络异常，请检查网络' })
  })

  test('the form behind the title begins with what the list shows', async () => {
    const list = await openList()
    list.handleTitleSearchChange(true)
    list.openDateControl(true)
    list.setListDateControl({ fullDate: ['2026-05-20', ''], simpleDate: ['', ''], week: ['周三', ''], dateCount: 1, isMidnight: false })
    list.handleSelectCity(2)
    answerRow(kashgar)
    navigateBack()
    await list.fire('show')
    const { depDate, arrAddressData } = list.titleSearch
    expect([depDate, arrAddressData.cityName, service.calls(listCall).length]).toEqual(['2026-05-20', '喀什', 1])
    list.handleTitleSearchChange(false)
    list.handleTitleSearchChange(true)
    expect(list.titleSearch).toMatchObject({ depDate: '2026-05-12', arrAddressData: { cityName: '北京' } })
    list.checkHeaderDate(list.dateList[2]!)
    list.handleTitleSearchChange(true)
    expect(list.titleSearch).toMatchObject({ depDate: '2026-05-13', depWeek: '后天' })
    vi.setSystemTime(new Date('2026-05-14T00:10:00'))
    await list.handleTitleSearchConfirm()
    expect(sent(listCall).DepartDate).toBe('2026-05-14')
  })

  test('a city that is picked for the form behind the title while the phone has ended the app stands there', async () => {
    const list = await openList()
    list.handleTitleSearchChange(true)
    list.handleExchangeCity()
    list.handleSelectCity(2)
    const { page, loaded } = reloadPage(list, () => FlightList3Page(), () => chosenFor('arrAddressData').give(kashgar, currentPage()))
    await loaded
    expect([page.titleSearch, GetSettings().arrAddressData]).toMatchObject([
      { open: true, depAddressData: beijing, arrAddressData: kashgar, depDate: '2026-05-12' },
      beijing,
    ])
  })

  test('an airport goes on filtering as long as its city is searched', async () => {
    const list = await openList()
    const daxing = entriesOf(list.screenList, 3)[2]!
    await list.confirmFilter([daxing])
    const search = async (depAddressData: typeof shanghai, arrAddressData: typeof beijing) => {
      Object.assign(list.titleSearch, { depAddressData, arrAddressData })
      await list.handleTitleSearchConfirm()
      return [list.filterSelected.length, sent(listCall)!.FilterArriveAirportId]
    }
    expect(await search(kashgar, beijing)).toEqual([1, daxing.Id])
    expect(await search(beijing, shanghai)).toEqual([0, 0])
  })

  test('filters become chips that can be deleted, and the mark of direct flights follows the request', async () => {
    const list = await openList()
    await list.handleFilter({ type: 4, value: 1 })
    expect(list).toMatchObject({ onlyDirectFlight: true, filterCount: 0, flightInfoForTransferList: [] })
    await list.handleFilter({ type: 3, value: '' })
    await list.confirmFilter([entriesOf(list.screenList, 3)[2]!, entriesOf(list.screenList, 5)[1]!, { Type: 1, Id: 'CZ', Name: '' }])
    expect(list).toMatchObject({ onlyDirectFlight: false, filterCount: 2, flightList1: [] })
    expect(sent(listCall)).toMatchObject({ SpecialFilters: [], AirlineCodeList: ['CZ'], ArriveAirportName: '' })
    expect(list.filterSelected.map(({ Name }) => Name)).toEqual(['优质航班', '南方航空', '青岛', '大兴国际机场'])
    await list.handleDeleteConditionItem(list.filterSelected[2]!)
    expect(numbers(list)).toEqual(['CZ8880', 'CZ8882'])

    // A reply without filter lists leaves no popup, but the chips must still work.
    const FlightResponse = { DepartCityName: '上海', ArriveCityName: '北京', FlightList: list.flightList2.slice(0, 1) }
    const bare = () => service.answerNext(listCall, okFields({ FlightResponse }))
    bare()
    await list.getFlightlist()
    bare()
    await list.handleDeleteConditionItem(list.filterSelected[2]!)
    expect(sent(listCall)).toMatchObject({ FilterArriveAirportId: 0, AirlineCodeList: ['CZ'] })
    await list.handleClearCondition()
    expect([list.filterSelected, numbers(list).length]).toEqual([[], 23])
  })

  test('the view of big planes can be left on a day without any', async () => {
    const list = await openList()
    list.handleFilter({ type: 2, value: 'bigFlight' })
    expect([numbers(list).length, list.flightInfoForTransferList.length]).toEqual([5, 1])
    list.checkHeaderDate(list.dateList[2]!)
    await loaded(list)
    expect(list).toMatchObject({ flightList1: [], offersBigModel: true })
    expect(GetSettings().backDepartDateFlightJson!.fulldate).toBe('2026-05-14')
    list.handleFilter({ type: 2, value: 'bigFlight' })
    expect([numbers(list).length, list.offersBigModel]).toEqual([23, false])
  })

  test('a flight becomes often used from its row or its page', async () => {
    const { list, detail } = await openFlight('MU5103')
    await detail.addOftenUsed()
    await list.fire('show')
    await list.handleOftenUseClick(list.flightList1[0]!)
    const oftenUsed = () => list.flightList1.filter(({ IsCommonlyUsed }) => IsCommonlyUsed).map(({ FlightNo }) => FlightNo)
    expect(oftenUsed()).toEqual(['HU7604', 'NV1021', 'MU5103'])
    await list.getFlightlist()
    expect(oftenUsed()).toHaveLength(3)
  })
})

describe('the cabins', () => {
  test('stand in tabs by class; a reload that takes the open tab away shows the first', async () => {
    const { cabins, cabin } = await openFlight('MU5101')
    expect(cabins.tabItems.map(({ name, price }) => `${name}${price}`)).toEqual(['经济舱760', '超级经济舱1140', '商务/头等舱2800'])

    cabins.handleSeatTabChange(2)
    await $dataManager.removeCacheData('configure')
    service.answerNext(cabinsCall, okFields({ SeatItems: [cabin('W'), { ...cabin('V'), SalePrice: '0.00' as never }, cabin('C')] }))
    await cabins.getSeatList()
    expect(cabins).toMatchObject({ tabKey: 0, tabItems: [{ price: 1140, list: [{}, {}] }] })
  })

  test('one within the standard is checked once, stored, and opens a fresh form', async () => {
    const { book } = await openFlight('MU5101')
    await Promise.all([book('H-addOns', [401]), book('V')])
    expect(service.calls(checkCall)).toHaveLength(1)
    expect(givenTop(chosenFlights)!.out)
      .toMatchObject({ SeatPrice: 850, SelectBundledSaleProductTypeList: [401], DepartDate: '2026-05-12 07:00:00' })
    expect(currentPage()).toMatchObject({ route: expect.stringMatching(/writeOrder$/), query: { lineType: '0', isTransfer: '0' } })
  })

  test.each([
    ['MU5101', 'declined', 'MU5101', '0'],
    ['MU5101', 'taken', 'HU7604', '0'],
    ['MU5101', 'taken without a verdict', 'HU7604', '0'],
    ['MU5105', 'taken', 'MU2151', '1'],
  ])('over the standard on %s, the cheapest flight is %s', async (no, answer, FlightNo, isTransfer) => {
    const { book, cabins } = await openFlight(no)
    await book('Y')
    expect(cabins.isRecommending).toBe(true)
    if (answer.endsWith('verdict')) service.answerNext(checkCall, okFields({}))
    await (answer === 'declined' ? cabins.handleGoOn() : cabins.bookRecommended())
    expect([givenTop(chosenFlights)!.out, currentPage()!.query]).toMatchObject([{ FlightNo }, { isTransfer }])
  })

  test('a check that turns a cabin down without a word is told all the same', async () => {
    const { book } = await openFlight('HU7604')
    service.answerNext(checkCall, okFields({ IsOver: 0, DepartValidate: 0 }))
    await book('V')
    expect([dialogs.toast?.title, currentPage()!.route]).toEqual(['验舱验价失败，请重试', 'pages/product3.0/flight/detail'])
  })

  test.each(['CZ8880', 'CZ8882'])('what may not be booked over the standard stays unbooked: %s', async (no) => {
    const { book, cabins } = await openFlight(no)
    await book('Y')
    if (no === 'CZ8882') cabins.handleGoOn()
    expect([await readDialog(), currentPage()!.route]).toEqual(['该舱位超出差旅标准，贵公司不允许预订', 'pages/product3.0/flight/detail'])
  })

  test.each([
    ['Q', { pagesLeft: 1, loads: 1, isGrey: false }],
    ['S', { pagesLeft: 0, loads: 2, isGrey: false }],
    ['T', { pagesLeft: 0, loads: 1, isGrey: true }],
    ['N', { pagesLeft: 0, loads: 1, isGrey: true }],
  ])('cabin %s is turned down', async (id, outcome) => {
    const { book, cabin } = await openFlight('CA1502')
    const before = pages.length
    await Promise.all([book(id), id !== 'N' && readDialog()])
    expect({ pagesLeft: before - pages.length, loads: service.calls(cabinsCall).length, isGrey: !!cabin(id).disabled }).toEqual(outcome)
  })

  test('the way back starts after the flight that was taken, and a lost way out leads back to its cabins', async () => {
    const out = await openFlight('MU5101', 1)
    // The order of a round trip has no field for add-ons.
    expect(out.cabin('H-addOns')).toMatchObject({ BundledSaleProductList: undefined, ProductFeature: undefined })
    await out.book('Y')
    await out.cabins.bookRecommended()
    const taken = givenTop(chosenFlights)
    expect(pages.pop()).toMatchObject({ route: 'pages/product3.0/flight/list', query: { lineType: '2' } })

    const { list, book } = await openFlight('', 2, taken)
    expect(sent(listCall)).toMatchObject({ DepartCityId: 53, ArriveTime: '2026-05-12 08:55:00', IsNeedSearchTransfer: false })
    expect([list.goInfo?.FlightNo, list.flightList1[0]!.DepartTimeStr > '09:55']).toEqual(['HU7604', true])
    await book('V')
    expect(givenTop(chosenFlights))
      .toMatchObject({ out: { FlightNo: 'HU7604' }, back: { lineType: 2, OrgCity: '上海', FlightNo: list.flightList1[0]!.FlightNo } })
    expect(pages.pop()!.query).toEqual({ lineType: '2', isTransfer: '0' })

    const before = pages.length
    service.world.clock.set('2026-05-12T07:00:00')
    await Promise.all([book('V'), readDialog()])
    expect(pages).toHaveLength(before - 2)

    service.world.clock.set('2026-05-11T09:00:00')
    await out.book('V')
    expect(givenTop(chosenFlights)!.shown!.FlightNo).toBe('MU5101')
  })

  test('the way out keeps its cabins over a reload, though the way back has been looked at since', async () => {
    const { detail } = await openFlight('MU5101', 1)
    await openFlight('', 2)
    const { page, loaded } = reloadPage(detail, FlightDetail3Page)
    await loaded
    expect([page.travelSegments!.FlightNo, sent(cabinsCall).FlightNo]).toEqual(['MU5101', 'MU5101'])
  })

  test.each([
    [{ BackValidate: 0, BackValidateCode: 1 }, { pagesLeft: 1, loads: 1, isGrey: false }],
    [{ BackValidate: 0, BackValidateCode: 2 }, { pagesLeft: 0, loads: 2, isGrey: false }],
    [{ BackValidate: 0, BackValidateCode: 3 }, { pagesLeft: 0, loads: 1, isGrey: true }],
    [{ DepartValidate: 0, DepartValidateCode: 3 }, { pagesLeft: 4, loads: 1, isGrey: false }],
  ])('on the way back, after a page for the reason, %o is acted on', async (verdict, outcome) => {
    for (let below = 0; below < 3; below++) openPage(() => ({}))
    const { book, cabin } = await openFlight('', 2, { out: { Reson: '行程紧急' } })
    const before = pages.length
    service.answerNext(checkCall, okFields({ Code: '2000', DepartValidate: 1, ...verdict }))
    await Promise.all([book('V'), readDialog()])
    expect({ pagesLeft: before - pages.length, loads: service.calls(cabinsCall).length, isGrey: !!cabin('V').disabled }).toEqual(outcome)
  })

  test('channel 160 gets the oldest list for the way back', async () => {
    const { book } = await openFlight('MU5103', 1)
    changeSettings({ RefId: '160' })
    await book('V')
    expect(currentPage()).toMatchObject({ route: 'pages/flight/list/list', query: { lineType: '2' } })
  })

  test('the flight\'s page shows the day for which its order form has booked it, also after a reload', async () => {
    const { detail, book } = await openFlight('MU5101')
    await book('V')
    const form = enterPage(FlightWriteOrder3Page)
    await form.fire('load')
    const change = openPage(() => changeCabinMixin(form.change))
    await change.fetchData('2026-05-14')
    expect(sent(listCall)).toMatchObject({ DepartCityId: 321, DepartDate: '2026-05-14', PageType: 1 })
    await change.cabins.handleBooking(change.cabins.tabItems[0]!.list[0]!)
    expect(givenTop(chosenFlights)).toMatchObject({ out: { FlightNo: 'MU5101' }, listed: { DepartDate: '2026-05-14' } })

    navigateBack(3)
    await vi.waitFor(() => expect(detail.travelSegments?.DepartDate).toContain('2026-05-14'))
    const { page, loaded } = reloadPage(detail, FlightDetail3Page)
    await loaded
    expect([page.travelSegments!.DepartDate, sent(cabinsCall).DepartDate]).toEqual([expect.stringContaining('2026-05-14'), '2026-05-14'])
  })

  test('a connecting flight is booked under its own key', async () => {
    const list = await openList()
    const night = list.flightInfoForTransferList.at(-1)!
    list.jumpTransferDetail(night)
    const { detail, cabins, cabin, book } = await openDetail()
    expect(detail.transferSegments!.formatSegments).toMatchObject([{ week: '明天', days: 0 }, { days: 1, departDays: 0 }])
    await book('V')
    expect([givenTop(chosenFlights)!.out!.FlightInfoKey, currentPage()!.query.isTransfer]).toEqual([night.FlightInfoKey, '1'])
    // Its classes have no tabs, so the first that has cabins shows.
    service.answerNext(cabinsCall, okFields({ IsShowFirstBusiness: true, SeatItems: [{ ...cabin('V'), CabinLevelEnum: 2 }] }))
    await cabins.getSeatList()
    expect(cabins.tabItems[cabins.tabKey]!.list).toHaveLength(1)
  })

  test('what got no reply can be tried again, and a form that lost its cabin has them reloaded', async () => {
    for (const address of ['Flight/GetSegmentsInfos', cabinsCall, checkCall]) service.failNext(address)
    const { detail, cabins, book } = await openFlight('MU5103')
    expect([detail.failure, cabins.failure]).toEqual(['网络异常，请检查网络', '网络异常，请检查网络'])
    await detail.retry()
    expect([detail.title, cabins.failure]).toEqual(['上海-北京', ''])
    await book('V')
    await book('V')
    expect(pages.pop()!.route).toMatch(/writeOrder$/)

    emitEvent('cabinGone')
    await detail.fire('show')
    await detail.fire('show')
    expect(service.calls(cabinsCall)).toHaveLength(3)
  })
})
