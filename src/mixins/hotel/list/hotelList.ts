import { computed, type Reactive, shallowReactive, toRefs, watch } from 'vue'
import { navigateTo, onHide, onShow, type PageAddress, pageAbove, scrollPageTo, usePage } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { isSameId } from '@/common/endpoint'
import { abroadHotelGetHotelFilter } from '@/common/endpoints/hotel/abroad'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { priceOf } from '@/common/hotel/priceAndStar'
import { placeOf } from '@/common/hotel/place'
import { changeHotelSearch, getHotelSearch, keywordCondition } from '@/common/hotel/search'
import { noKeyword } from '@/common/hotel/searchForm'
import type { HotelCondition, HotelSearchData } from '@/common/hotel/types'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, takeSetting } from '@/common/settings'
import { useTrip } from '@/common/trip'
import { listChoices } from '@/mixins/search/listChoices'
import { hotelStayMixin } from '../hotelStay'
import { choose, takeCouponTag } from './choices'
import { hotelGoBack } from './goBack'
import { hotelFilterMixin } from './hotelFilter'
import { type Generation, hotelResultsMixin } from './hotelResults'

export type HotelList = Reactive<ReturnType<typeof hotelListMixin>>

/** The search of the first and the second hotel list. */
export function hotelListMixin(generation: Generation) {
  const page = usePage()
  const trip = useTrip()
  const isSecond = generation === 2
  const state = shallowReactive({
    isInternational: !!GetSettings().isInternationalHotel,
    place: placeOf({}),
    /** What the shown hotels were searched with, as chips. */
    checkConditions: [] as HotelCondition[],
    filterFailure: undefined as string | undefined,
  })
  let needLoadPage = false

  const isInternational = () => state.isInternational
  const stay = hotelStayMixin({ isInternational, dateChosen: getList, listsForDays: true })
  const filter = hotelFilterMixin({ isInternational, getList })
  const results = hotelResultsMixin(generation)
  const choices = listChoices(() => [state.place.CityId, filter.keyword.value?.Value])
  choices.keepAs('filters', () => filter.chosen.value, kept => (filter.chosen.value = kept))
  choices.keepAs('rank', () => filter.rankText.value, kept => (filter.rankText.value = kept))
  watch(() => results.list.answer?.RankList, ranks => ranks?.length && (filter.RankList.value = ranks))

  /** Takes over the stored search; of the page's own choices only the chip under the tabs stays. */
  function loadParam(search: HotelSearchData) {
    const { Date, Rank = 1, Price, Stars, IndexKey } = search
    state.place = placeOf(search)
    stay.getSystemTime(Date)
    filter.hotelCheckRank.value = String(Rank)
    filter.priceAndStar.value = { Price, Stars }
    filter.chosen.value = [...keywordCondition(IndexKey), ...filter.chosen.value.filter(({ Type }) => Type === 'header')]
  }

  function located() {
    const { Name = '', Location = [], CoordType } = state.place.postion
    return Location.length === 2 ? { FilterList: [Name], ClientLocation: Location.join(), CoordType } : { FilterList: [] }
  }

  /** Searches from the first page on, with what is chosen now. */
  function getList(): Promise<void> {
    choices.begin()
    const conditions = state.checkConditions = filter.conditions.value
    hotelToSetSettings()
    scrollPageTo(0, 0, page)
    const place = conditions.some(({ Type }) => Type === 'IndexKey' || Type === 'Area') ? { FilterList: [] } : located()
    const [ArrivalDate = '', DepartureDate = ''] = stay.Date.value
    return results.search({
      DestCode: state.place.CityId,
      ArrivalDate,
      DepartureDate,
      Rank: filter.hotelCheckRank.value,
      ...isSecond && { isInternational: state.isInternational },
      ...place,
      FilterList: [...place.FilterList, ...conditions.map(({ Value }) => Value)],
    })
  }

  function hotelToSetSettings() {
    const { Price, Stars = [] } = filter.priceAndStar.value
    const price = priceOf(Price, state.isInternational)
    const keyword = filter.keyword.value
    changeHotelSearch({
      ...state.place,
      Date: stay.Date.value,
      Rank: filter.hotelCheckRank.value,
      Price: price ? [price.minval, price.maxval] : [],
      Stars,
      IndexKey: keyword ? { Id: keyword.Value, Name: keyword.Name } : noKeyword,
      searchAreaData: state.checkConditions.find(({ Type }) => Type === 'Area') ?? {},
    }, state.isInternational)
  }

  // ---- what the city offers

  async function askFilters(DestCode: string) {
    const config = { notNeedAbort: true }
    if (isSecond && state.isInternational) {
      return (await $request({ apiName: abroadHotelGetHotelFilter, params: { DestCode }, config })).data
    }
    const application = isSecond && { ExternalId: GetSettings().ProcessInstanceId ?? '' }
    const params = { DestCode, DataType: [4, 5, 7, 8], from: 'HotelList', ...application, ...located() }
    return $request({ apiName: ScatteredGetHotelFilter, params, config })
  }

  /** A failure shows only in the panels, which offer another try. */
  async function GetSearchParamData() {
    const { CityId } = state.place
    state.filterFailure = undefined
    const filters = await askFilters(CityId).catch((error): undefined => {
      if (isSameId(CityId, state.place.CityId)) state.filterFailure = failureText(error)
    })
    if (!isSameId(CityId, state.place.CityId)) return
    filter.hotelFilters.value = filters
    const tag = takeCouponTag(trip, filter.HeaderProtocolBudget.value)
    if (tag) filter.chosen.value = choose(filter.chosen.value, 'header', [tag])
  }

  // ---- other pages

  /** Opens a page that writes its choice to the stored search. */
  function pickOn(address: PageAddress, query: QueryValues) {
    filter.hotelMaskClick()
    changeSettings({ isHotelDetailBack: false })
    navigateTo(address, query)
  }

  // "Forward" leads to such a page as well.
  onHide(() => (needLoadPage = !!pageAbove(page)?.settings.isPicker))
  onShow(() => takeChoice() ?? (stay.followDay() ? getList() : undefined))

  function takeChoice() {
    const hasPicked = needLoadPage
    needLoadPage = false
    // The keyword page leaves this flag too, when nothing was chosen on it.
    if (takeSetting('isHotelDetailBack')) return hasPicked ? undefined : backFromDetail()
    if (!hasPicked) return
    state.isInternational = !!GetSettings().isInternationalHotel
    const stored = getHotelSearch(state.isInternational)
    if ((stored.CityId ?? '') === state.place.CityId) loadParam(stored)
    else changeCity(stored)
    return getList()
  }

  /** He may have chosen other days there, on which the next hotel would open. */
  function backFromDetail(): Promise<void> | undefined {
    const { Date } = getHotelSearch(state.isInternational)
    if (String(Date) === String(stay.Date.value)) return
    stay.getSystemTime(Date)
    return getList()
  }

  /** Only the days and the sort order count in another city. */
  function changeCity(stored: HotelSearchData) {
    filter.chosen.value = []
    filter.hotelFilters.value = undefined
    loadParam({ ...stored, Date: stay.Date.value, Rank: filter.hotelCheckRank.value, Price: [], Stars: [] })
    void GetSearchParamData()
  }

  return {
    ...toRefs(state),
    CityName: computed(() => state.place.CityName),
    ...stay,
    ...filter,
    ...results,
    generation,
    ShowDateControlEvent() {
      filter.hotelMaskClick()
      stay.ShowDateControlEvent()
    },
    loadParam,
    getList,
    GetSearchParamData,
    pickOn,
    hotelGoBack: () => hotelGoBack(page.query.frompage),
  }
}
