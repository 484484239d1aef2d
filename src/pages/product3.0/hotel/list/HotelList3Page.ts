import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onHide, onLoad, onShow, pageAbove, scrollPageTo, usePage } from '@/kit/page'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { Toast } from '@/common/feedback'
import { type HotelPlace, placeOf } from '@/common/hotel/place'
import { changeHotelSearch, getHotelSearch, hotelSearchParams, keywordCondition } from '@/common/hotel/search'
import { noKeyword, searchRecommendedCity } from '@/common/hotel/searchForm'
import type { HotelCondition, HotelKeyword, HotelSearchData } from '@/common/hotel/types'
import { failureText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings, isBusinessBooking, takeSetting } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { useTrip } from '@/common/trip'
import { hotelStayMixin } from '@/mixins/hotel/hotelStay'
import { chosenOf, replaceKeyword, takeCouponTag } from '@/mixins/hotel/list/choices'
import { hotelGoBack } from '@/mixins/hotel/list/goBack'
import { foundHotels } from './foundHotels'
import { headerSearch } from './headerSearch'
import { bonusPanel, groupOffer, hotelFilter3Mixin } from './hotelFilter3'
import { listMap } from './listMap'
import { priceAndStarsOf } from './panels'

const keywordPage = 'pages/product3.0/hotel/business/business'

export type HotelListPage = ReturnType<typeof HotelList3Page>

/** The hotels of a city for a stay, filtered and sorted, as a list or on a map. Domestic hotels only. */
export function HotelList3Page() {
  const page = usePage()
  const trip = useTrip()
  const bonus = useIndexHotelStore()
  const config = useConfigStore()

  const state = shallowReactive({
    place: placeOf({}),
    isBusiness: true,
    /** What the shown hotels were searched with, as chips. */
    checkConditions: [] as HotelCondition[],
    /** Loading the panels' filters failed. */
    filterFailure: undefined as string | undefined,
  })
  let fromPage: string | undefined
  let isChoosingKeyword = false

  const stay = hotelStayMixin({ listsForDays: true })
  const filter = hotelFilter3Mixin({ getList, isBusiness: () => state.isBusiness })
  const { chosen, hotelFilters } = filter
  const CityId = computed(() => state.place.CityId)
  const CityName = computed(() => state.place.CityName)
  const keyword = computed(() => chosen.value.find(({ Type }) => Type === 'IndexKey'))
  const { search, ...found } = foundHotels(() =>
    state.checkConditions.some(({ Type, Value }) => Type === 'IndexKey' && Value.startsWith('1_')))
  const { list } = found
  const map = listMap({
    CityId: () => CityId.value,
    places: () => chosenOf(chosen.value, 'IndexKey', 'Area').map(({ Value }) => Value),
    move,
    clearHotels: list.clear,
    getList,
  })
  const header = headerSearch({ screenType: filter.screenType, CityName: () => CityName.value, Date: () => stay.Date.value, confirm })

  const kept = draft('choices', () => ({ CityId: CityId.value, chosen: chosen.value }))()

  watch(() => list.answer?.RankList, ranks => ranks?.length && (filter.RankList.value = ranks))

  /** Searches from the first page on, with what is chosen now. */
  async function getList(): Promise<void> {
    state.checkConditions = filter.conditions()
    changeHotelSearch({ Date: stay.Date.value })
    hotelToSetSettings()
    // The map keeps its hotels until the new search has ended.
    if (!map.isShowMap.value) list.clear()
    scrollPageTo(0, 0, page)
    await search({
      ...hotelSearchParams(getHotelSearch(), state.checkConditions, Number(state.isBusiness)),
      ...map.isShowMap.value && { SearchType: 1, ClientLocationGaode: map.mapDragendPosition.value },
    })
    if (map.isShowMap.value && list.isEmpty) Toast(list.answer!.message || '您选择的位置区域暂无酒店')
  }

  function hotelToSetSettings() {
    const [area] = chosen.value.filter(({ Type }) => Type === 'Area')
    changeHotelSearch({
      ...state.place,
      Rank: filter.hotelCheckRank.value,
      IndexKey: keyword.value ? { Id: keyword.value.Value, Name: keyword.value.Name } : noKeyword,
      searchAreaData: area ?? {},
    })
    changeSettings({ isInternationalHotel: false })
  }

  async function GetSearchParamData() {
    const { place } = state
    const { CityId: DestCode, postion: { Name = '', Location = [], CoordType } } = place
    const isLocated = Location.length === 2
    state.filterFailure = undefined
    const reply = await ask(ScatteredGetHotelFilter, {
      DestCode,
      DataType: [4, 5, 6, 7, 8],
      from: 'HotelList',
      FilterList: isLocated ? [Name] : [],
      ExternalId: GetSettings().ProcessInstanceId ?? '',
      ...isLocated && { ClientLocation: Location.join(), CoordType },
    })
    if (DestCode !== CityId.value) return
    if (!GetResultState(reply)) {
      state.filterFailure = failureText(reply ?? null)
      return
    }
    hotelFilters.value = reply
    chooseCouponTag()
  }

  function chooseCouponTag() {
    const tag = takeCouponTag(trip, filter.fastTagList.value)
    if (tag && !tag.IsSelect) chosen.value = [...chosen.value, { Value: tag.Value, Name: tag.Name, Type: 'header' }]
  }

  /** Of what was chosen in one city, only the hotel group's offer counts in another. */
  function move(place: HotelPlace) {
    const isInSameCity = place.CityId === CityId.value
    state.place = place
    if (isInSameCity) return
    const offer = chosen.value.filter(({ Value }) => Value === groupOffer.Value)
    filter.clear()
    chosen.value = offer
    hotelFilters.value = undefined
    void GetSearchParamData()
    if (state.isBusiness) void bonus.getSavingBonusRule(place.CityId).catch(() => {})
  }

  function changeKeyword(other: HotelKeyword = noKeyword) {
    if (other.Id === (keyword.value?.Value ?? '')) return
    chosen.value = replaceKeyword(chosen.value, keywordCondition(other))
  }

  function confirm(Date: string[], picked?: HotelSearchData) {
    filter.hotelMaskClick()
    stay.getSystemTime(Date)
    if (picked) {
      move(placeOf(picked))
      changeKeyword(picked.IndexKey)
    }
    return getList()
  }

  function checkBusiness() {
    filter.hotelMaskClick()
    navigateTo(`/${keywordPage}`, { isInternational: false })
  }

  const rulesIn = (conditions: HotelCondition[]) => chosenOf(conditions, 'savingBonus').map(({ Value }) => Value).join()
  // Applies the rules also when their panel closes without its button, or when the city's rules arrive late.
  watch([filter.screenType, () => bonus.savingBonusselectedList], ([opened]) => {
    if (opened !== bonusPanel && rulesIn(filter.conditions()) !== rulesIn(state.checkConditions)) filter.savingBonusQuery()
  })

  onLoad(({ veldra, frompage, 'from-private-recommend': isFromRecommendation }) => {
    fromPage = frompage
    changeSettings({ isHotelDetailBack: false })
    state.isBusiness = isBusinessBooking()
    if (isFromRecommendation) searchRecommendedCity()

    const search = getHotelSearch()
    state.place = placeOf(search)
    stay.getSystemTime(search.Date)
    filter.hotelCheckRank.value = String(search.Rank ?? 1)
    const asked = [...keywordCondition(search.IndexKey), ...priceAndStarsOf(search), ...veldra === '1' ? [groupOffer] : []]
    chosen.value = kept?.CityId === CityId.value ? kept.chosen : asked
    changeKeyword(search.IndexKey)
    void GetSearchParamData()
    return getList()
  })

  // "Forward" leads there as well.
  onHide(() => (isChoosingKeyword = pageAbove(page)?.route === keywordPage))
  onShow(() => isChoosingKeyword ? takeKeyword() : refresh())

  function takeKeyword() {
    isChoosingKeyword = false
    const hasOtherDays = stay.followDay()
    if (takeSetting('isHotelDetailBack')) return hasOtherDays ? getList() : undefined
    changeKeyword(getHotelSearch().IndexKey)
    return getList()
  }

  /** The pages above may have changed the stay, and the network may be back. */
  function refresh() {
    const { Date } = getHotelSearch()
    const hasOtherDays = String(Date) !== String(stay.Date.value)
    if (hasOtherDays) stay.getSystemTime(Date)
    if (stay.followDay() || hasOtherDays || found.hasFailed.value) return getList()
    // Another list or a hotel abroad may have lain on this one, and left its own search.
    hotelToSetSettings()
  }

  return reactive({
    ...toRefs(state),
    CityId,
    CityName,
    ...stay,
    ...filter,
    ...found,
    ...map,
    ...header,
    getList,
    showSavingBonus: computed(() => config.openSavingBonus && state.isBusiness && !!bonus.savingBonusRuleInfo.Rules?.length),
    hasSavingBonus: computed(() => bonus.savingBonusselectedList.length > 0),
    keyword,
    GetSearchParamData,
    checkBusiness,
    hotelGoBack: () => hotelGoBack(fromPage),
  })
}
