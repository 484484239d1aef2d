import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onReachBottom, scrollPageTo, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import { type Envelope, filled } from '@/common/endpoint'
import type { FlightFilter, FlightFilterParams, FlightListParams, FlightResponse } from '@/common/endpoints/flight/list'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { GetSettings } from '@/common/settings'
import { searchedListMixin } from '@/mixins/search/searchedList'
import { chosenFlights, type OpenedFlight, openedFlight, type OutboundFlight } from './handOver'
import { type FlightRow, setFlightItemData, setTransferData, type TransferRow } from './rows'

export type FlightRequest = FlightListParams & FlightFilterParams & { Rank: number }
/** What every generation of the list sends. */
export const newFlightRequest = (): FlightRequest => ({
  DepartCityId: '',
  DepartAirportCode: '',
  DepartAirportName: '',
  ArriveCityId: '',
  ArriveAirportCode: '',
  ArriveAirportName: '',
  DepartDate: '',
  SpecialFilters: [],
  AirlineCodeList: [],
  FlightSeatList: [0],
  FlightDepartTimeList: [],
  FilterDepartAirportId: 0,
  FilterArriveAirportId: 0,
  Rank: 0,
  ArriveTime: '1900-01-01',
  IsInternational: false,
})

/** With the airports' names, whose place a chosen airport takes. */
const chosenFields: (keyof FlightRequest)[] = [
  'SpecialFilters', 'AirlineCodeList', 'FlightDepartTimeList', 'FilterDepartAirportId', 'FilterArriveAirportId', 'FilterTransferCityIds',
  'IsRecommendForHighQuality', 'Rank', 'DepartAirportName', 'ArriveAirportName',
]

export interface FlightSearchHost {
  /** 0 one way, 1 the way out, 2 the way back */
  lineType(): number
  request: FlightRequest
  /** Gives a reply of any code, and nothing when none came. */
  send(request: FlightRequest): Promise<Envelope & { FlightResponse?: FlightResponse } | null | undefined>
  /** Makes the rows of the direct flights; without it each flight has its own. */
  fold?(flights: FlightRow[]): FlightRow[]
  /** In place of `setFlightItemData`. */
  rowOf?: typeof setFlightItemData
  /** How many rows show at first, and how many more each time the foot is reached. */
  paging?: [first: number, more: number]
  /** Between the cities of the title. */
  arrow: string
}

const lineTypeNames = ['', '去程:', '返程:']

/** The flights of one leg and day. The service sorts and filters; only the view of big planes is the phone's. */
export function flightSearchMixin(host: FlightSearchHost) {
  const page = usePage()
  const requestParam = reactive(host.request)
  const chosen = chosenFlights.take()
  const { rowOf = setFlightItemData, paging: [firstRows, moreRows] = [10, 10] } = host
  const state = shallowReactive({
    departName: '',
    arriveName: '',
    /** On the way back. */
    goInfo: undefined as OutboundFlight | undefined,
    /** Of the last search that has found something. */
    screenList: {} as FlightFilter,
    isBigModel: false,
    pageIndex: 1,
  })
  const { found, search, ...searched } = searchedListMixin(productTypeConfig.flight, requestParam, chosenFields, async (request) => {
    const reply = succeeded((await host.send(request)) ?? undefined)
    if (!reply.FlightResponse) throw reply
    const { FlightList, FlightInfoForTransfer, ...facts } = reply.FlightResponse
    const today = dateHelper.getCurrentTime('YYYY-MM-DD')
    const flights = (FlightList ?? []).map(flight => rowOf(flight, today))
    return {
      facts,
      // A row changes when its flight becomes an often used one.
      flights: reactive(host.fold?.(flights) ?? flights),
      transfers: (FlightInfoForTransfer ?? []).map(transfer => setTransferData(transfer, today)),
    }
  }, ({ facts: { DepartCityName, ArriveCityName, FlightFilter }, flights }) => {
    setTitle(DepartCityName, ArriveCityName)
    // Where a choice has left no flight, the lists by which to change it may not come.
    if (filled(FlightFilter) || flights.length) state.screenList = { ...FlightFilter }
  })
  searched.choices.keep('view', state, ['isBigModel'])
  /** All rows of the last search. */
  const flightList2 = computed((): FlightRow[] => found.value?.flights ?? [])
  const transfers = computed((): TransferRow[] => found.value?.transfers ?? [])

  const inView = <Row extends { isBigModel: boolean }>(rows: Row[]) => state.isBigModel ? rows.filter(row => row.isBigModel) : rows
  const flightList1 = computed(() => inView(flightList2.value))
  const shownCount = computed(() => firstRows + (state.pageIndex - 1) * moreRows)
  const lineTypeName = computed(() => lineTypeNames[host.lineType()] ?? '')

  function setTitle(departName = '', arriveName = '') {
    Object.assign(state, { departName, arriveName })
    if (departName || arriveName) page.title = `${lineTypeName.value}${departName}${host.arrow}${arriveName}`
  }

  function loadParam() {
    const { depAddressData, arrAddressData } = GetSettings()
    const isWayBack = host.lineType() === 2
    const [from, to] = isWayBack ? [arrAddressData, depAddressData] : [depAddressData, arrAddressData]
    if (from) Object.assign(requestParam, { DepartCityId: from.cityId, DepartAirportCode: from.airCode, DepartAirportName: from.airName })
    if (to) Object.assign(requestParam, { ArriveCityId: to.cityId, ArriveAirportCode: to.airCode, ArriveAirportName: to.airName })
    if (isWayBack && to) requestParam.IsInternational = to.international
    if (isWayBack && chosen?.shown) {
      requestParam.ArriveTime = chosen.shown.ArriveTime
      state.goInfo = chosen.shown
    }
    setTitle(from?.cityName, to?.cityName)
  }

  function getFlightlist() {
    state.pageIndex = 1
    return search()
  }

  /** 1 by time, 2 by price; a second tap reverses the order. */
  function onSortClick(type: 1 | 2) {
    const [first, reversed] = type === 1 ? [0, 1] : [3, 2]
    requestParam.Rank = requestParam.Rank === first ? reversed : first
    return getFlightlist()
  }

  function setBigModelList() {
    Object.assign(state, { isBigModel: !state.isBigModel, pageIndex: 1 })
    scrollPageTo(0, 0, page)
  }

  onReachBottom(() => {
    if (shownCount.value < flightList1.value.length) state.pageIndex++
  })

  /** `open` opens the page with its cabins. */
  const openFlight = (flight: OpenedFlight, open: () => unknown) => openedFlight.give({ ...flight, out: chosen?.out }, open)

  return {
    ...toRefs(state),
    ...searched,
    requestParam,
    lineTypeName,
    flightList1,
    shownFlights: computed(() => flightList1.value.slice(0, shownCount.value)),
    flightList2,
    flightInfoForTransferList: computed(() => inView(transfers.value)),
    /** What the service says of the search. */
    facts: computed(() => found.value?.facts),
    /** No reply has come: another search would fail as well. */
    isCutOff: computed(() => !!found.failure && !found.isRefused),
    /** Why nothing is listed, where it is not for the search alone. */
    emptyText: computed(() =>
      found.failure || (state.isBigModel && flightList2.value.length + transfers.value.length ? '没有大机型的航班' : '')),
    /** While the view is on, its button must stay to switch it off. */
    offersBigModel: computed(() => state.isBigModel || [...flightList2.value, ...transfers.value].some(row => row.isBigModel)),
    loadParam,
    getFlightlist,
    onSortClick,
    setBigModelList,
    openFlight,
  }
}
export type FlightSearch = ReturnType<typeof flightSearchMixin>
