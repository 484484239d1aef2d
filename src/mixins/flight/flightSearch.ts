import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { onReachBottom, scrollPageTo, usePage } from '@/kit/page'
import { dateHelper } from '@/common/calendar/date'
import type { Envelope } from '@/common/endpoint'
import type { FlightFilter, FlightFilterParams, FlightListParams, FlightResponse } from '@/common/endpoints/flight/list'
import { failureText } from '@/common/refusals'
import { GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { chosenFlights, type OpenedFlight, openedFlight, type OutboundFlight } from './handOver'
import { type FlightRow, setFlightItemData, setTransferData, type TransferRow } from './rows'

export type FlightRequest = FlightListParams & FlightFilterParams & { Rank: number }
/** A reply of any code; `null` when none came, `undefined` when the user knows why already. */
export type SearchOutcome = Envelope & { FlightResponse?: FlightResponse } | null | undefined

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

export interface FlightSearchHost {
  /** 0 one way, 1 the way out, 2 the way back */
  lineType(): number
  request: FlightRequest
  send(request: FlightRequest): Promise<SearchOutcome>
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
    isLoaded: false,
    hasFailed: false,
    /** No reply has come: another search would fail as well. */
    isCutOff: false,
    noDataMsg: '',
    /** All rows of the last reply. */
    flightList2: [] as FlightRow[],
    transfers: [] as TransferRow[],
    /** Of the last successful reply. */
    flightListData: undefined as FlightResponse | undefined,
    screenList: {} as FlightFilter,
    flightListInfo: { listRedisKey: '', departCity: '', arriveCity: '' },
    isBigModel: false,
    pageIndex: 1,
  })
  let latest = 0

  const inView = <Row extends { isBigModel: boolean }>(rows: Row[]) => state.isBigModel ? rows.filter(row => row.isBigModel) : rows
  const flightList1 = computed(() => inView(state.flightList2))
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

  function handleAfterFetchData(outcome: SearchOutcome) {
    const found = GetResultState(outcome) ? outcome?.FlightResponse : undefined
    Object.assign(state, { isLoaded: true, hasFailed: !found, isCutOff: !outcome, noDataMsg: found ? '' : failureText(outcome) })
    if (!found) return

    const today = dateHelper.getCurrentTime('YYYY-MM-DD')
    const flights = (found.FlightList ?? []).map(flight => rowOf(flight, today))
    state.flightListData = found
    setTitle(found.DepartCityName, found.ArriveCityName)
    state.flightListInfo = { listRedisKey: found.RedisKey, departCity: found.DepartCityName, arriveCity: found.ArriveCityName }
    state.flightList2 = host.fold?.(flights) ?? flights
    state.transfers = (found.FlightInfoForTransfer ?? []).map(transfer => setTransferData(transfer, today))
    // Where a choice has left no flight, the lists by which to change it may not come.
    if (found.FlightFilter || flights.length) state.screenList = { ...found.FlightFilter }
  }

  function initPageInfo() {
    state.pageIndex = 1
    scrollPageTo(0, 0, page)
  }

  /** `known` may have the reply already. The newest search wins. */
  async function getFlightlist(known?: Promise<SearchOutcome>) {
    const search = ++latest
    Object.assign(state, { isLoaded: false, flightList2: [], transfers: [] })
    initPageInfo()
    let outcome = known && await known
    if (!outcome && search === latest) outcome = await host.send(requestParam)
    if (search === latest) handleAfterFetchData(outcome)
  }

  /** 1 by time, 2 by price; a second tap reverses the order. */
  function onSortClick(type: 1 | 2) {
    const [first, reversed] = type === 1 ? [0, 1] : [3, 2]
    requestParam.Rank = requestParam.Rank === first ? reversed : first
    return getFlightlist()
  }

  function setBigModelList() {
    state.isBigModel = !state.isBigModel
    initPageInfo()
  }

  onReachBottom(() => {
    if (shownCount.value < flightList1.value.length) state.pageIndex++
  })

  /** `open` opens the page with its cabins. */
  const openFlight = (flight: OpenedFlight, open: () => unknown) => openedFlight.give({ ...flight, out: chosen?.out }, open)

  return {
    ...toRefs(state),
    requestParam,
    lineTypeName,
    flightList1,
    shownFlights: computed(() => flightList1.value.slice(0, shownCount.value)),
    flightInfoForTransferList: computed(() => inView(state.transfers)),
    /** Why nothing is listed, where it is not for the search alone. */
    emptyText: computed(() =>
      state.noDataMsg || (state.isBigModel && state.flightList2.length + state.transfers.length ? '没有大机型的航班' : '')),
    /** While the view is on, its button must stay to switch it off. */
    offersBigModel: computed(() => state.isBigModel || [...state.flightList2, ...state.transfers].some(row => row.isBigModel)),
    loadParam,
    getFlightlist,
    onSortClick,
    setBigModelList,
    openFlight,
  }
}
export type FlightSearch = ReturnType<typeof flightSearchMixin>
