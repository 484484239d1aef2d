import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { currentPage, openPage } from '@/kit/page'
import type { JourneyParams } from '@/common/endpoints/flight/international'
import type { Itinerary } from '@/common/endpoints/flight/internationalList'
import { changeSettings } from '@/common/settings'
import { enterPage, givenTop, ok, refuse, startService } from '../../../../service/testing'
import { chosenFlights } from '@/mixins/flight/handOver'
import { cabinTextOf, InternationalFlightDetailPage } from './detail/InternationalFlightDetailPage'
import { journeyAbroad } from './journey'
import { detoursOf, sortClick } from './list/choices'
import { InternationalFlightList2Page } from './list/InternationalFlightList2Page'
import { InternationalRoundTripListPage } from './list/InternationalRoundTripListPage'

let service: ReturnType<typeof startService>
const city = (cityId: number, cityName: string, international = true) => ({ cityId, cityName, airName: cityName, international })
const listCall = 'Middle/Flight/GetFlightList'
const sent = () => service.calls(listCall).at(-1)!.body

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-11T09:00:00') })
  service = startService()
  service.signIn('traveller')
  changeSettings({
    depAddressDataInternational: { ...city(321, '上海', false), airCode: 'SHA' },
    arrAddressDataInternational: city(3124, '东京'),
    DepartDateFlightJson: { fulldate: '2026-05-12' },
    backDepartDateFlightJson: { fulldate: '2026-05-16' },
  })
})
afterEach(() => void vi.useRealTimers())

async function open<Logic extends object>(logic: () => Logic, query = {}) {
  const page = openPage(logic, query)
  await page.fire('load')
  return page
}

async function choose(flightNo: string, logic: typeof InternationalFlightList2Page | typeof InternationalRoundTripListPage) {
  const list = await open<ReturnType<typeof logic>>(logic)
  list.toDetail(list.flightList.find(({ goSegment }) => goSegment.flightNoList![0] === flightNo)!)
  const detail = enterPage(InternationalFlightDetailPage)
  await detail.fire('load')
  return detail
}
const openDetail = (flightNo: string) => choose(flightNo, InternationalFlightList2Page)

test.each([
  [0, 0, '', undefined],
  [1, 0, '转', '香港'],
  [0, 1, '停', '海口'],
  [2, 0, '2转', undefined],
  [0, 2, '2停', undefined],
  [1, 1, '1转1停', undefined],
])('%i transfers and %i stops read "%s"', (transferNum, stopNum, tag, city) => {
  const segment = { transferNum, stopNum, transferCitys: transferNum ? ['香港'] : [], stopCitys: stopNum ? ['海口'] : [] }
  expect(detoursOf(segment as Itinerary)).toEqual({ tag, city })
})

test.each([
  ['airlineList', ['CA'], 'MU', ['MU', 'CA']],
  ['airlineList', ['MU', 'CA'], 'MU', ['CA']],
  ['airlineList', ['MU', 'CA'], '0', []],
  ['airlineList', ['MU'], 'XX', undefined],
  ['departAirportList', ['SHA'], 'PVG', ['PVG']],
  ['departAirportList', ['SHA'], 'SHA', []],
] as const)('in %s with %j chosen, a tap on %s leaves %j', (list, chosen, key, left) => {
  const options = {
    airlineList: [0, 'MU', 'CA'].map(id => ({ id, name: '' })),
    departAirportList: ['0', 'SHA', 'PVG'].map(value => ({ value, name: '' })),
  }
  expect(sortClick(options, { [list]: chosen }, list, key)?.[list]).toEqual(left)
})

describe('one way', () => {
  test('shows ten rows at a time and starts anew with each search', async () => {
    const list = await open(InternationalFlightList2Page)
    expect([currentPage()!.title, list.timeLabels]).toEqual(['单程:上海 ⇀ 东京', ['北京时间', '当地时间']])
    expect(sent()).toMatchObject({ tripType: 1, returnDate: '', departAirportCode: '', backFilter: { isDirectFirst: false } })
    for (const count of [10, 20, 23, 23]) {
      expect(list.shownFlights).toHaveLength(count)
      await list.fire('reachBottom')
    }
    await list.quickFilters[0]!.toggle()
    expect([list.flightList.length, list.pageIndex, list.filterCount, list.quickFilters[0]!.isOn]).toEqual([9, 1, 1, true])
    expect(service.calls(listCall)).toHaveLength(2)
  })

  test('an airport that was searched for lives on as a filter', async () => {
    changeSettings({ depAddressDataInternational: { ...city(321, '上海', false), airName: '上海浦东国际机场', airCode: 'PVG' } })
    const list = await open(InternationalFlightList2Page)
    expect([sent().departAirportCode, list.filterCount]).toEqual(['PVG', 1])
    await list.setDirectFirst(false)
    expect(sent()).toMatchObject({
      departAirportCode: '',
      departAirportName: '上海浦东国际机场',
      goFilter: { filterDepartAirportCode: 'PVG', isDirectFirst: false },
    })
  })

  test('a day tapped during a search wins, in the rows and in the hand-over', async () => {
    const list = openPage(InternationalFlightList2Page, { ispoint: '1' })
    const arrive = service.slow(listCall)
    const first = list.fire('load')
    await vi.waitFor(() => expect(service.calls(listCall)).toHaveLength(1))
    list.checkHeaderDate(list.dateList[3]!)
    await vi.waitFor(() => expect(list.isLoaded).toBe(true))
    arrive()
    await first
    list.toDetail(list.flightList[0]!)
    expect([list.flightList.length, currentPage()!.query]).toEqual([23, { lineType: '0', ispoint: '1' }])
    expect(givenTop(journeyAbroad)).toMatchObject({ DepartDate: '2026-05-14', RedisKey: expect.stringContaining('05-14') })
    expect(givenTop(journeyAbroad)).not.toHaveProperty('ReturnDate')
  })

  test('a failure ends the wait, and does not explain a later empty result', async () => {
    changeSettings({ arrAddressDataInternational: city(3104, '清迈') })
    service.failNext(listCall)
    const list = await open(InternationalFlightList2Page)
    expect(list).toMatchObject({ isLoaded: true, hasFailed: true, noDataMsg: '网络异常，请检查网络' })
    await list.getFlightlist()
    expect(list).toMatchObject({ hasFailed: false, noDataMsg: '', flightList: [], isShowFooter: false })
    expect(list.quickFilters[0]!.toggle()).toBeUndefined()
  })

  test('a filter stays chosen when its search gets no reply, or one without flights and lists', async () => {
    const list = await open(InternationalFlightList2Page)
    service.failNext(listCall)
    await list.quickFilters[0]!.toggle()
    service.answerNext(listCall, ok({ departCityName: '上海', arriveCityName: '东京' }))
    await list.getFlightlist()
    expect(list).toMatchObject({ flightList: [], isShowFooter: true, filterCount: 1 })
    await list.getFlightlist()
    expect([sent(), list.flightList.length]).toMatchObject([{ goFilter: { specialFilterList: [1] } }, 9])
  })

  test('when nothing meets the conditions, other rows come with a toast', async () => {
    const list = await open(InternationalFlightList2Page)
    await list.confirmFilter({ goFilter: { specialFilterList: [1], transferCityList: ['HKG'] }, backFilter: {} })
    expect([list.flightList.length, list.filterCount, dialogs.toast?.title]).toEqual([23, 2, '未查询到符合条件的航班'])
  })
})

test('a round trip filters and sorts each direction', async () => {
  const list = await open(InternationalRoundTripListPage)
  expect([list.flightList.length, list.timeLabels]).toEqual([25, ['当地时间', '当地时间']])
  expect(list.minPrice).toBe(Math.min(...list.flightList.map(({ minPrice }) => minPrice)))
  await list.quickFilters[1]!.toggle()
  await list.confirmSort({ sortPriority: 'backFirst', goRank: 2, backRank: 4 })
  expect(sent()).toMatchObject({
    returnDate: '2026-05-16',
    sortPriority: 'backFirst',
    goFilter: { rank: 2, specialFilterList: [] },
    backFilter: { rank: 4, specialFilterList: [1], isDirectFirst: true },
  })
  service.answerNext(listCall, refuse('系统繁忙'))
  await list.getFlightlist()
  expect(list).toMatchObject({ noDataMsg: '系统繁忙', minPrice: 0, filterCount: 1 })
})

describe('the prices', () => {
  test.each([['MU501', 0, [2, 0]], ['CA503', 1, [0, 2]], ['CZ505', 2, [5]]])('of %s open in view %i', async (flightNo, view, counts) => {
    const detail = await openDetail(flightNo)
    expect([detail.seatListType, detail.tabs.map(({ list }) => list.length)]).toEqual([view, counts])
    expect(detail.offers.value!.prices[0]!.SalePrice).toBe(Math.max(...detail.tabs.map(({ price }) => price)))
  })

  test('of an unknown class are listed too', async () => {
    const price = { PolicyId: 'p', SalePrice: 900, CabinClassList: ['Y', 'W'] }
    service.answerNext('GetNationalFlightSeatList', ok({ CabinClassDescList: ['W'], FlightPriceDetailList: [price] }))
    expect((await openDetail('MU501')).tabs.map(({ list }) => list.map(cabinTextOf))).toEqual([['经济舱+']])
  })

  test('of a round trip number the flights through, and are handed over alone', async () => {
    const detail = await choose('CA525', InternationalRoundTripListPage)
    const { FlightNoList, RedisKey } = service.calls('GetNationalFlightSeatList').at(-1)!.body
    expect((FlightNoList as JourneyParams['FlightNoList']).map(({ SegmentIndex }) => SegmentIndex)).toEqual([1, 2, 3, 4])
    detail.book(detail.offers.value!.prices[1]!)
    const price = { ...detail.offers.value!.prices[1], RedisKey }
    expect(givenTop(chosenFlights)).toEqual({ out: price, back: price })
    expect(currentPage()!.query).toEqual({ lineType: '2', isInternational: '1' })
  })

  test('without replies nothing waits for ever, and all can be asked for again', async () => {
    for (const call of ['GetNationalSegmentsInfos', 'GetNationalFlightSeatList', 'GetNationalTicketDetails']) service.failNext(call)
    const detail = await openDetail('MU501')
    expect(detail).toMatchObject({ trip: { failure: '网络异常，请检查网络' }, offers: { failure: '网络异常，请检查网络' } })
    await detail.load()
    await detail.getRefundRule(detail.offers.value!.prices[0]!)
    expect([detail.trip.value?.go.DepartTimeMD, detail.isRuleOpen, dialogs.toast?.title]).toEqual(['05-12', false, '获取机票详情失败'])
  })
})
