import { beforeEach, describe, expect, test, vi } from 'vitest'
import { GetFlightListV2 } from '@/common/endpoints/flight/list'
import { GetNationalFlightList } from '@/common/endpoints/flight/internationalList'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { GetTrainList, SearchTransferTrains } from '@/common/endpoints/train/search'
import { chosenPersons } from '@/common/hotel/orderHandOver'
import { changeSettings, type Settings } from '@/common/settings'
import { HotelCityPage } from '@/components/hotel/places/HotelCityPage'
import { CostCenterSearchPage } from '@/mixins/bills/fields/costCenterPickers'
import { BillListPage } from '@/mixins/bills/list/billLists'
import { newBills } from '@/mixins/bills/list/modules'
import { openedFlight } from '@/mixins/flight/handOver'
import { reloadPage, leaveHotelSearch, startService } from '../../service/testing'
import type { gift } from '@/kit/draft'
import { currentPage, fire, openPage, type Query } from '@/kit/page'
import { FlightDestinationPage } from './flight/destination/FlightDestinationPage'
import { FlightDetailV1Page } from './flight/detail/FlightDetailV1Page'
import { FlightListV1Page } from './flight/list/FlightListV1Page'
import { FlightIndexPage } from './flight/index/FlightIndexPage'
import { HotelPhotoPage } from './hotel/checkPhoto/HotelPhotoPage'
import { HotelDetailPage } from './hotel/detail/HotelDetailPage'
import { HotelListPage } from './hotel/list/HotelListPage'
import { OrderCenterPage } from './order/index/OrderCenterPage'
import { TripListPage } from './order3.0/TripListPage'
import { FlightDetail2Page } from './product2.0/flight/detail/FlightDetail2Page'
import { FlightIndex2Page } from './product2.0/flight/index/FlightIndex2Page'
import { FlightList2Page } from './product2.0/flight/list/FlightList2Page'
import { HotelList2Page } from './product2.0/hotel/list/HotelList2Page'
import { InternationalFlightDetailPage } from './product2.0/national_flight/detail/InternationalFlightDetailPage'
import { journeyAbroad } from './product2.0/national_flight/journey'
import { InternationalFlightList2Page } from './product2.0/national_flight/list/InternationalFlightList2Page'
import { InternationalRoundTripListPage } from './product2.0/national_flight/list/InternationalRoundTripListPage'
import { TrainList2Page } from './product2.0/train/list/TrainList2Page'
import { FlightDetail3Page } from './product3.0/flight/FlightDetail3Page'
import { FlightList3Page } from './product3.0/flight/FlightList3Page'
import { HotelDetail3Page } from './product3.0/hotel/detail/HotelDetail3Page'
import { TrainListPageV3 } from './product3.0/train/list/TrainListPage'
import { MileageListPage } from './scgy/MileageListPage'
import { TrainListPageV1 } from './train/list/TrainListPageV1'

let service: ReturnType<typeof startService>
beforeEach(() => {
  service = startService({ now: '2026-03-16T10:00:00+08:00' })
  service.signIn('traveller')
})

const city = (cityId: number, airCode: string, cityName: string, international = false) =>
  ({ cityId, airCode, airName: cityName, cityName, international })
const station = (szm: string, name: string) => ({ szm, name, cityName: name, type: 'city' as const })
const search = {
  depAddressData: city(321, 'SHA', '上海'),
  arrAddressData: city(53, 'BJS', '北京'),
  depAddressDataInternational: city(321, 'SHA', '上海'),
  arrAddressDataInternational: city(3124, 'TYO', '东京', true),
  DepartDateFlightJson: { fulldate: '2026-03-20' },
  backDepartDateFlightJson: { fulldate: '2026-03-25' },
  tapDepat: station('SHA', '上海'),
  tapArrive: station('BJS', '北京'),
  DepartDateTrainJson: { fulldate: '2026-03-20' },
  trainTransferOpen: true,
} satisfies Settings
const toGuangzhou = () => {
  changeSettings({
    arrAddressData: city(32, 'CAN', '广州'),
    arrAddressDataInternational: city(3187, 'BKK', '曼谷', true),
    tapArrive: station('CAN', '广州'),
  })
  leaveHotelSearch({ CityId: '5_32', CityName: '广州', IndexKey: { Id: '', Name: '' } })
}

/** `shown` is what stands on the page of his choice, and isn't in the request. */
interface Case<Page extends object> {
  open(): Page
  address: string
  choose(page: Page): unknown
  shown?(page: Page): unknown
  query?: Query
}
const list = <Page extends object>(name: string, own: Case<Page>): [string, Case<Page>] => [name, own]

const lists = [
  list('flights', {
    open: FlightList3Page,
    address: GetFlightListV2.address,
    async choose(page) {
      await page.confirmFilter(page.screenList.AirlineList!.slice(1, 2).map(one => ({ ...one, Type: 1 as const })))
      await page.handleFilter({ type: 1, value: 0 })
    },
    shown: page => [page.filterCount, page.selectValues, page.sortType],
  }),
  list('flights, second generation', {
    open: FlightList2Page,
    address: GetFlightListV2.address,
    choose: page => [page.setBigModelList(), page.toggleTime(3)][1],
    shown: page => [page.filterCount, page.isBigModel],
  }),
  list('flights, first generation', {
    open: FlightListV1Page,
    address: GetFlightListV2.address,
    choose(page) {
      page.shaixuanClick({ Type: 4, Id: 3, Name: '下午' })
      return page.sure()
    },
    shown: page => page.isHasCondition,
  }),
  list('flights abroad', {
    open: InternationalFlightList2Page,
    address: GetNationalFlightList.address,
    choose: page => page.confirmSort({ sortPriority: 'goFirst', goRank: 3, backRank: 1 }),
  }),
  list('flights abroad and back', {
    open: InternationalRoundTripListPage,
    address: GetNationalFlightList.address,
    choose: page => page.setDirectFirst(false, false),
  }),
  list('trains', {
    open: TrainListPageV3,
    address: GetTrainList.address,
    choose: page =>
      page.direct.submitTopFilter({ sortType: 5, filterList: [{ type: 2, value: 3 }, { type: 0, value: 'IsOnlyHaveTicket' }] }),
    shown: page => page.direct.filterCount,
  }),
  list('trains with a change', {
    open: TrainListPageV3,
    address: SearchTransferTrains.address,
    async choose(page) {
      await page.handleTabClick({ key: '1' })
      await page.transfer.submitTopFilter({ sortType: 5, filterList: [{ type: 2, value: 3 }] })
    },
    shown: page => page.trainTabIndex,
  }),
  list('trains, second generation', {
    open: TrainList2Page,
    address: GetTrainList.address,
    choose: page => page.quickFilters[1]!.toggle(),
  }),
  list('trains with a change, second generation', {
    open: TrainList2Page,
    address: SearchTransferTrains.address,
    choose: page => page.handleTabClick(1),
    shown: page => page.trainTabIndex,
  }),
  list('trains, first generation', {
    open: TrainListPageV1,
    address: GetTrainList.address,
    choose: page => page.list.bottomScreens[1]!.tap(),
  }),
  list('hotels, second generation', {
    open: HotelList2Page,
    address: HotelSearch.address,
    choose: page => page.checkItem('screen', { Value: '15_2', Name: '含早' }),
  }),
  list('hotels, first generation', {
    open: HotelListPage,
    address: HotelSearch.address,
    choose: page => page.checkItem('screen', { Value: '15_2', Name: '含早' }),
  }),
] as unknown as [string, Case<object>][]

describe.each(lists)('%s', (_, { open, address, choose, shown = () => undefined, query }) => {
  const asked = () => {
    const { RequestId, GetTimes, Page, ...params } = service.sent(address).at(-1) ?? {}
    return params
  }
  const quiet = () => vi.waitFor(async () => {
    const before = service.calls('').length
    await new Promise(resolve => setTimeout(resolve, 30))
    expect(service.calls('')).toHaveLength(before)
  })

  test('a reload keeps what was chosen, but not for another search', async () => {
    changeSettings(search)
    leaveHotelSearch({ CityId: '5_321', CityName: '上海' })
    const page = openPage(open, query)
    await Promise.all([page.fire('load'), page.fire('show')])
    await quiet()
    const [untouched, before] = [asked(), JSON.stringify(shown(page))]
    await choose(page)
    await quiet()
    const [chosen, view] = [asked(), JSON.stringify(shown(page))]
    expect([chosen, view]).not.toEqual([untouched, before])

    const again = reloadPage(page, open)
    await again.loaded
    await quiet()
    expect([asked(), JSON.stringify(shown(again.page))]).toEqual([chosen, view])

    const elsewhere = reloadPage(again.page, open, toGuangzhou)
    await elsewhere.loaded
    await quiet()
    expect(JSON.stringify(shown(elsewhere.page))).toBe(before)
    const changed = Object.keys(untouched).filter(field => JSON.stringify(chosen[field]) !== JSON.stringify(untouched[field]))
    for (const field of changed) expect([field, asked()[field]]).toEqual([field, untouched[field]])
  })
})

/** A choice that a page keeps by itself, and what then stands there. */
const tabbed = <Page extends object>(name: string, open: () => Page, choose: (page: Page) => unknown, shown: (page: Page) => unknown) =>
  [name, open, choose, shown] as unknown as [string, () => object, (page: object) => unknown, (page: object) => unknown]

const given = <Value, Page extends object>({ name }: ReturnType<typeof gift<Value>>, value: Value, logic: () => Page) => () => {
  currentPage()!.drafts[name] = value
  return logic()
}
const flight = { params: { RedisKey: '321-53:direct:2026-03-20', FlightNo: 'MU5101' } }
const journey = {
  RedisKey: '321_3124_2026-03-20_',
  DepartDate: '2026-03-20',
  IsInternational: true,
  TripType: 1,
  FlightNoList: [{ SegmentIndex: 1, FlightNo: 'MU501' }],
}

test.each([
  // The line of the return day hangs on both.
  tabbed('there and back, second generation', FlightIndex2Page, page => page.changeTab(1), page =>
    [page.currentLineType, page.changeTabCount]),
  tabbed('there and back, first generation', FlightIndexPage, page => (page.planeType = 1), page => page.planeType),
  tabbed('the trips', TripListPage, async (page) => {
    await page.handleSwitchTab({ type: 4 })
    await page.handleProductTypeChange(5)
  }, page => [page.selectTabType, page.selectProductType]),
  tabbed('the order centre', OrderCenterPage, page => page.selectTab({ id: 2 }), page => page.SearchOrderType),
  tabbed('the bills', () => BillListPage(newBills), page => page.narrow({ complete: 2, billType: page.typeOptions[2]! }), page =>
    [page.complete, page.billType.type]),
  tabbed('the cabins', given(openedFlight, flight, FlightDetail3Page), page => page.cabins.handleSeatTabChange(1), page =>
    page.cabins.tabKey),
  tabbed('the cabins, second generation', given(openedFlight, flight, FlightDetail2Page), page => page.changeListType(1), page =>
    page.seatListType),
  tabbed('the cabins, first generation', given(openedFlight, flight, FlightDetailV1Page), page => (page.tab = 1), page =>
    page.shownSeats.map(({ PolicyId }) => PolicyId)),
  tabbed('the cabins abroad', given(journeyAbroad, journey, InternationalFlightDetailPage), page => page.changeListType(1), page =>
    [page.seatListType, page.tabs.length]),
  tabbed('the beds', HotelDetail3Page, ({ rooms }) => (rooms.activeKey = '1'), ({ rooms }) => rooms.showRoomList.map(({ Name }) => Name)),
  tabbed('the rooms', HotelDetail3Page, ({ rooms }) => rooms.handleFastTag(rooms.fastTagList.find(({ Name }) => Name === '双床')!), page =>
    [page.rooms.fastTagConditions.map(({ Name }) => Name), page.rooms.roomList.map(({ Name }) => Name)]),
  tabbed('the guests of a room, first generation', HotelDetailPage, () => {
    chosenPersons.give({ acount: 2, ccount: 0, cages: [] }, currentPage())
    return fire(currentPage()!, 'show', undefined)
  }, () => currentPage()!.matter.hotelPersons),
  tabbed('the pictures', HotelPhotoPage, page => (page.currentKey = page.tabs[1]!.key), page => page.imgList.length),
  tabbed('the airports', FlightDestinationPage, page => page.switchTab(true), page => page.isInternational),
  tabbed('the cities of hotels', HotelCityPage, page => page.checkSide(false), page => page.isInternational),
  tabbed('the marked drives', MileageListPage, (page) => {
    page.toggleBatch(page.topButtons.at(-1)!)
    for (const record of page.list.rows.slice(0, 2)) page.tap(record)
  }, page => [page.batch?.key, page.ids]),
  tabbed('the cost centres', CostCenterSearchPage, page => page.searchChange(2), page => page.searchType),
])('a reload keeps the choice of %s', async (_, open, choose, shown) => {
  changeSettings(search)
  const query = { Hid: '321001' }
  const page = openPage(open, query)
  await Promise.all([page.fire('load'), page.fire('show')])
  const before = shown(page)
  await choose(page)
  const chosen = shown(page)
  const again = reloadPage(page, open)
  await again.loaded
  expect(shown(again.page)).toEqual(chosen)
  expect(chosen).not.toEqual(before)
  again.page.close()
  const anew = openPage(open, query)
  await anew.fire('load')
  expect(shown(anew)).toEqual(before)
})
