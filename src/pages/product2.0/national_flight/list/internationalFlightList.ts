import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { currentPage, navigateTo, onReachBottom, usePage } from '@/kit/page'
import {
  type DirectionOptions,
  GetNationalFlightList,
  type InternationalListParams,
  type InternationalOffer,
  type OptionList,
} from '@/common/endpoints/flight/internationalList'
import { filled } from '@/common/endpoint'
import type { FilterId } from '@/common/endpoints/flight/list'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { succeeded } from '@/common/refusals'
import { ask } from '@/common/request'
import { GetSettings } from '@/common/settings'
import type { FlightPlace } from '@/mixins/search/bookingSearch'
import { searchedListMixin } from '@/mixins/search/searchedList'
import { journeyAbroad, journeyOf } from '../journey'
import type { ByDirection, Choices, Direction, SortDetail } from './choices'
import { countOf, isChosen, markedIn, paramsOf, sortClick } from './choices'

const pageSize = 10

/** With the airports, which the filter names from the first reply on. */
const chosenFields: (keyof InternationalListParams)[] = [
  'goFilter', 'backFilter', 'sortPriority',
  'departAirportCode', 'departAirportName', 'arriveAirportCode', 'arriveAirportName',
]

/** Only of an airport, not of a whole city. */
const airportOf = (place: FlightPlace): FlightPlace => place.airName === place.cityName ? {} : place

/** The flights abroad of one route: `tripType` 1 one way, 2 out and back under one price. The service sorts and filters. */
export function internationalFlightListMixin(tripType: 1 | 2) {
  const page = usePage()
  const isRoundTrip = tripType === 2
  const { depAddressDataInternational: from = {}, arrAddressDataInternational: to = {} } = GetSettings()
  if (from.cityName || to.cityName) page.title = `${isRoundTrip ? '往返' : '单程'}:${from.cityName ?? ''} ⇀ ${to.cityName ?? ''}`

  const requestParam = reactive<InternationalListParams>({
    departCityId: from.cityId ?? null,
    departAirportCode: airportOf(from).airCode ?? '',
    departAirportName: airportOf(from).airName ?? '',
    arriveCityId: to.cityId ?? null,
    arriveAirportCode: airportOf(to).airCode ?? '',
    arriveAirportName: airportOf(to).airName ?? '',
    departDate: '',
    returnDate: '',
    tripType,
    goFilter: { ...paramsOf({}), rank: 1, isDirectFirst: true },
    backFilter: { ...paramsOf({}), rank: 1, isDirectFirst: isRoundTrip },
    ...isRoundTrip && { sortPriority: 'goFirst' },
  })
  const state = shallowReactive({
    pageIndex: 1,
    /** These two are of the last successful reply. */
    cityNames: ['', ''],
    screenList: { goFilter: {}, backFilter: {} } as ByDirection<DirectionOptions>,
    /** As last confirmed, or as the service has marked it since. */
    chosen: { goFilter: {}, backFilter: {} } as ByDirection<Choices>,
  })

  function adopt(chosen: ByDirection<Choices>) {
    state.chosen = chosen
    Object.assign(requestParam.goFilter, paramsOf(chosen.goFilter))
    Object.assign(requestParam.backFilter, paramsOf(chosen.backFilter))
  }

  const { found, search, ...searched } = searchedListMixin(productTypeConfig.flight, requestParam, chosenFields, async (asked) => {
    const reply = succeeded(await ask(GetNationalFlightList, asked))
    if (!reply.data) throw reply
    const { departDate, returnDate } = asked
    return { ...reply.data, departDate, returnDate, tripType }
  }, ({ goFlightFilter, backFlightFilter, flightSearchList, ...told }) => {
    // From now on the filter names the airports.
    requestParam.departAirportCode = requestParam.arriveAirportCode = ''
    state.cityNames = [told.departCityName, told.arriveCityName]
    // Where a choice has left no flight, the lists by which to change it may not come.
    if (filled(goFlightFilter) || flightSearchList?.length) {
      state.screenList = { goFilter: goFlightFilter ?? {}, backFilter: (isRoundTrip && backFlightFilter) || {} }
      adopt({ goFilter: markedIn(state.screenList.goFilter), backFilter: markedIn(state.screenList.backFilter) })
    }
    if (told.isAllNoFixedRecord && currentPage() === page) Toast('未查询到符合条件的航班')
  })
  const flightList = computed((): InternationalOffer[] => found.value?.flightSearchList ?? [])

  function getFlightlist() {
    state.pageIndex = 1
    return search()
  }

  function confirmFilter(chosen: ByDirection<Choices>) {
    adopt(chosen)
    return getFlightlist()
  }

  /** An option that the service does not offer changes nothing. */
  function setFilterClick(direction: Direction, key: FilterId, list: OptionList) {
    const choices = searched.isLoaded.value ? sortClick(state.screenList[direction], state.chosen[direction], list, key) : undefined
    return choices && confirmFilter({ ...state.chosen, [direction]: choices })
  }

  const quickFilter = (name: string, direction: Direction, key: FilterId, list: OptionList) =>
    ({ name, isOn: isChosen(state.chosen[direction], list, key), toggle: () => setFilterClick(direction, key, list) })

  const sort = computed((): SortDetail => {
    const { sortPriority = 'goFirst', goFilter, backFilter } = requestParam
    return { sortPriority, goRank: goFilter.rank, backRank: backFilter.rank }
  })
  function confirmSort({ sortPriority, goRank, backRank }: SortDetail) {
    requestParam.goFilter.rank = goRank
    if (isRoundTrip) Object.assign(requestParam, { sortPriority }).backFilter.rank = backRank
    return getFlightlist()
  }

  function setDirectFirst(goDirect: boolean, backDirect = false) {
    requestParam.goFilter.isDirectFirst = goDirect
    requestParam.backFilter.isDirectFirst = backDirect
    return getFlightlist()
  }

  function toDetail(offer: InternationalOffer) {
    const query = { lineType: isRoundTrip ? 2 : 0, ispoint: page.query.ispoint || 0 }
    journeyAbroad.give(journeyOf(offer, found.value!), () => navigateTo('/pages/product2.0/national_flight/detail/detail', query))
  }

  onReachBottom(() => {
    if (state.pageIndex * pageSize < flightList.value.length) state.pageIndex++
  })

  const sides = isRoundTrip ? [from, to].map(() => from.international || to.international) : [from.international, to.international]

  return {
    ...toRefs(state),
    ...searched,
    flightList,
    minPrice: computed(() => (flightList.value.length && found.value?.minPrice) || 0),
    isShowFooter: computed(() => !!found.value && Object.keys(state.screenList.goFilter).length > 0),
    requestParam,
    isRoundTrip,
    isPoints: Number(page.query.ispoint) === 1,
    /** Over the columns of departure and arrival. */
    timeLabels: sides.map(isAbroad => isAbroad ? '当地时间' : '北京时间'),
    shownFlights: computed(() => flightList.value.slice(0, state.pageIndex * pageSize)),
    filterCount: computed(() => countOf(state.chosen.goFilter) + countOf(state.chosen.backFilter)),
    quickFilter,
    getFlightlist,
    confirmFilter,
    sort,
    confirmSort,
    setDirectFirst,
    toDetail,
  }
}
export type InternationalFlightList = ReturnType<typeof reactive<ReturnType<typeof internationalFlightListMixin>>>
