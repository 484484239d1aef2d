import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, navigateBack, navigateTo, openPage, pages, type Query } from '@/kit/page'
import { changeSettings, GetSettings } from '@/common/settings'
import { enterPage, givenTop, okFields, openGiven, startService, leaveSettings } from '../../../service/testing'
import { cabinAbroad, type ChosenFlights, chosenFlights, openedFlight } from '@/mixins/flight/handOver'
import { progressMixin } from '@/mixins/flight/v1/progress'
import { FlightDestinationPage } from './destination/FlightDestinationPage'
import { FlightDetailV1Page } from './detail/FlightDetailV1Page'
import { FlightIndexPage } from './index/FlightIndexPage'
import { type FlightLine, withLine } from './index/recentLines'
import { FlightListV1Page } from './list/FlightListV1Page'

let service: ReturnType<typeof startService>
const place = (cityId: number, cityName: string, airCode: string, international = false) =>
  ({ cityId, cityName, airName: cityName, airCode, international })
const [listCall, checkCall] = ['Flight/GetFlightListV2', 'Flight/ValidateFlightOrder']
const sent = (address: string) => service.calls(address).at(-1)!.body
const top = () => [currentPage()!.route, currentPage()!.query]
const savedDays = () => [GetSettings().DepartDateFlightJson?.fulldate, GetSettings().backDepartDateFlightJson?.fulldate]

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T05:00:00') })
  service = startService()
  service.signIn('traveller')
  changeSettings({
    RefId: '160',
    depAddressData: place(507, '苏州', 'SZV'),
    arrAddressData: place(53, '北京', 'BJS'),
    DepartDateFlightJson: { fulldate: '2026-05-12' },
    backDepartDateFlightJson: { fulldate: '2026-05-13' },
  })
})
afterEach(() => void vi.useRealTimers())

async function open<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

async function openCabins() {
  const detail = enterPage(FlightDetailV1Page)
  await detail.fire('load')
  const seat = (id: string) => detail.seatList.find(({ PolicyId }) => `${PolicyId}`.endsWith(`:${id}`))!
  return { detail, seat, book: (id: string) => detail.yuding(seat(id)) }
}

/** The list of flights back finds there what has been chosen for the way out. */
async function openList(out: ChosenFlights, query: Query) {
  const list = openGiven(chosenFlights, out, () => FlightListV1Page(), query)
  await list.fire('load')
  return list
}

async function openFlight(no: string, query = {}, out: ChosenFlights = {}) {
  const list = await openList(out, query)
  list.jumpDetail(list.flightList1.find(({ FlightNo }) => !no || FlightNo === no)!)
  return { list, ...await openCabins() }
}

describe('the search', () => {
  test('a known line keeps its place, and the eleventh cuts the list to nine', () => {
    const line = (id: number) => ({ depAddressData: { cityId: 1 }, arrAddressData: { cityId: id } })
    const nine = [1, 2, 3, 4, 5, 6, 7, 8, 9].reduce<FlightLine[]>((lines, id) => withLine(lines, line(id)), [])
    expect(withLine(nine, line(3))).toEqual(nine)
    expect([nine.length, withLine(nine, line(10)).map(({ arrAddressData }) => arrAddressData.cityId).join()])
      .toEqual([10, '10,9,8,7,6,5,4,3,2'])
  })

  test('one place abroad leads to the list abroad, with its places', async () => {
    const tokyo = place(3124, '东京', 'TYO', true)
    leaveSettings({ arrAddressData: tokyo, bookingMethod: 0 })
    ;(await open(FlightIndexPage, { planeType: '1' })).toList()
    expect([currentPage()!.route, GetSettings().arrAddressDataInternational])
      .toEqual(['pages/product2.0/national_flight/list/list_go_back', tokyo])
  })

  test('a city of the tab abroad is kept as such', async () => {
    changeSettings({ IsPermittedBookInternationalFlight: true })
    const picker = await open(FlightDestinationPage, { type: '1' })
    expect(picker.book.hot[0]!.Name).toBe('上海')
    await picker.switchTab(true)
    picker.selectCity(picker.book.hot[0]!)
    expect(GetSettings().depAddressData!.international).toBe(true)
  })

  test('the tab abroad needs the permission', async () => {
    changeSettings({ IsPermittedBookInternationalFlight: false })
    const picker = await open(FlightDestinationPage, { isInternational: 'true' })
    void picker.switchTab(true)
    expect([picker.isInternational, dialogs.modals[0]?.content]).toEqual([false, expect.stringContaining('不能使用国际机票')])
  })
})

describe('the list', () => {
  test('cleans its rows and shows 20, 41 and 50 of them', async () => {
    const list = await open(FlightListV1Page)
    const counts = [list.shownFlights.length]
    while (counts.length < 4) counts.push(await list.fire('reachBottom').then(() => list.shownFlights.length))
    expect(counts).toEqual([20, 41, 50, 50])
    expect(list.shownFlights[0]).toMatchObject({ PlaneType: '波音737(中)', DepartAirport: '硕放', ArriveAirport: '首都国际', LastTime: '2h10m' })
    expect([list.shownFlights.slice(-2).map(({ days }) => days), list.minPrice]).toEqual([[1, 2], list.shownFlights[49]!.Price])
  })

  test('steps push the return along, and stop at today', async () => {
    const list = await open(FlightListV1Page, { lineType: '1' })
    for (const step of [1, 1] as const) await list.changeDate(step)
    expect(savedDays()).toEqual(['2026-05-14', '2026-05-14'])
    for (const step of [-1, -1, -1, -1] as const) await list.changeDate(step)
    expect([...savedDays(), list.week, list.isDisabled]).toEqual(['2026-05-11', '2026-05-14', '周一', true])
  })

  test('the way back begins on the day of landing', async () => {
    const { book } = await openFlight('CZ2957', { lineType: '1' })
    await book('V')
    const list = await openList(givenTop(chosenFlights)!, { lineType: '2' })
    expect([list.isDisabled, sent(listCall)]).toMatchObject([true, { DepartCityId: 53, ArriveTime: expect.stringContaining('05-13') }])
  })

  test('a choice that was not confirmed goes with the next search; one without rows can be dropped', async () => {
    const list = await open(FlightListV1Page)
    list.shaixuanClick({ Type: 1, Id: 'NV', Name: '' })
    await list.changeDate(1)
    expect([sent(listCall).AirlineCodeList, list.filterCount]).toEqual([['NV'], 0])
    list.shaixuanClick({ Type: 4, Id: 1, Name: '' })
    await list.sure()
    expect([list.isHasCondition, list.flightList1, list.chips.map(({ Id }) => Id)]).toEqual([true, [], ['NV', 1]])
    await list.deleteCondition(list.chips[1]!)
    expect(list.flightList1.length).toBeGreaterThan(0)
  })

  test('a failed search forgets that filters were confirmed, and the search after it does not', async () => {
    const list = await open(FlightListV1Page)
    list.shaixuanClick({ Type: 1, Id: 'NV', Name: '' })
    service.failNext(listCall)
    await list.sure()
    expect([list.isHasCondition, list.noDataMsg]).toEqual([false, '网络异常，请检查网络'])
    await list.sure()
    expect([list.isHasCondition, list.noDataMsg]).toEqual([true, ''])
  })

  test('a figure counts while it loads, and a lost reply ends the wait', async () => {
    vi.useFakeTimers({ now: Date.now() })
    const { progress } = openPage(() => ({ progress: progressMixin() }))
    const figures = [3000, 280, 20_000].map(ms => vi.advanceTimersByTime(ms) && progress.value)
    expect(figures).toEqual([75, 76, 99])
    vi.useRealTimers()
    const list = await open(FlightListV1Page)
    service.failNext(listCall)
    await list.getFlightlist()
    expect(list).toMatchObject({ isLoaded: true, hasFailed: true, isShowFooter: false, minPrice: 0 })
  })
})

describe('a cabin', () => {
  test('goes to the form with its name only within the standard', async () => {
    const { book, seat } = await openFlight('MU2800')
    const atHome = { isInternational: false }
    const key = { FlightInfoKey: expect.any(String), FlightNo: 'MU2800' }
    const record = (id: string) => ({ ...key, PolicyId: seat(id).PolicyId, SeatCode: id, SeatPrice: seat(id).SalePrice, ...atHome })
    await book('V')
    expect(givenTop(chosenFlights)!.out).toEqual({ ...record('V'), SeatName: seat('V').SeatName, lineType: 0 })
    expect(pages.pop()!.route).toBe('pages/flight/writeOrderDc/writeOrder')
    await book('Y')
    expect(givenTop(chosenFlights)!.out).toEqual(record('Y'))
  })

  test('that is recommended on the way out leads the list and the check of the way back', async () => {
    const out = await openFlight('NV2951', { lineType: '1' })
    await out.book('Y')
    const { FlightNo, PolicyId } = out.detail.recommendation!.cheapest.SeatItem!
    service.answerNext(checkCall, okFields({ IsOver: 1 }))
    await out.detail.bookRecommended()
    expect(top()).toEqual(['pages/flight/list/list', { lineType: '2' }])
    const taken = givenTop(chosenFlights)
    const back = await openFlight('', pages.pop()!.query, taken)
    await back.book('V')
    expect([back.list.goInfo, sent(checkCall).DepartParams]).toMatchObject([{ FlightNo, HaveMeal: true }, { PolicyId }])
    expect(givenTop(chosenFlights)).toMatchObject({ out: { FlightNo, PolicyId }, back: { lineType: 2 } })
    expect(top()).toEqual(['pages/flight/writeOrderWf/writeOrder', { lineType: '2' }])
  })

  test.each([
    [{ IsOver: 0, DepartValidate: 2, DepartValidateMsg: '舱位待确认' }, '舱位待确认'],
    [{ Code: '2000', Msg: '请稍后再试' }, '请稍后再试'],
  ])('that gets %j is told why, and opens nothing', async (reply, message) => {
    const { book } = await openFlight('NV2951')
    service.answerNext(checkCall, okFields(reply))
    await book('V')
    expect([dialogs.toast?.title, currentPage()!.route]).toEqual([message, 'pages/flight/detail/detail'])
  })

  test('abroad is stored with its flight, and gives way to a recommended one', async () => {
    const RedisKey = '321_3124_2026-05-20_'
    const params = { IsInternational: true, RedisKey, FlightCode: `${RedisKey}:MU501` }
    openedFlight.give({ params }, () => navigateTo('/pages/flight/detail/detail', { lineType: 3 }))
    const { detail, book, seat } = await openCabins()
    service.answerNext(checkCall, okFields({ IsOver: 1, MinAllFlightAndSeat: { DepartCityName: '上海', SeatItem: seat('saver') } }))
    await book('flexible')
    detail.ContinueOld()
    expect(givenTop(cabinAbroad)).toEqual({ FlightCode: `${RedisKey}:MU501`, PolicyId: seat('flexible').PolicyId })
    navigateBack()
    service.answerNext(checkCall, okFields({ IsOver: 0 }))
    await detail.bookRecommended()
    expect([givenTop(cabinAbroad)!.PolicyId, currentPage()!.route])
      .toEqual([seat('saver').PolicyId, 'pages/flight/writeOrderInternational/writeOrder'])
  })

  test('lost replies end the waiting, and can be asked for again', async () => {
    for (const address of ['Flight/GetSegmentsInfos', 'Flight/GetFlightSeatList']) service.failNext(address)
    const { detail } = await openFlight('NV2953')
    expect(detail).toMatchObject({ isloadingSeat: false, isHasData: false, trip: { failure: '网络异常，请检查网络' } })
    await detail.retry()
    expect([detail.trip.value?.out.departDateStr, detail.seatList.length, detail.shownSeats]).toEqual(['05月12日', 1, []])
  })
})
