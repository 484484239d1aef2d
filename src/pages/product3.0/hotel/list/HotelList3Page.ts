import { computed, reactive, shallowReactive, toRefs, watch } from 'vue'
import { currentPage, navigateTo, onLoad, onReachBottom, onShow, scrollPageTo, usePage } from '@/kit/page'
import { ScatteredGetHotelFilter } from '@/common/endpoints/hotel/search'
import { Confirm, Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { changeHotelSearch, getHotelSearch, hotelSearchParams, keywordCondition } from '@/common/hotel/search'
import { noKeyword } from '@/common/hotel/searchForm'
import type { HotelCondition, HotelKeyword, HotelRow, HotelSearchData, HotelSearchParams } from '@/common/hotel/types'
import { pagedList } from '@/common/pagedList'
import { getCurrentCity, isPositionDenied, type LocatedCity } from '@/common/position'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState, messageOf } from '@/common/request'
import { $Sensors } from '@/common/sensors'
import { changeSettings, GetSettings, takeSetting } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useIndexHotelStore } from '@/common/store/indexHotel'
import { hotelStayMixin } from '@/mixins/hotel/hotelStay'
import { chosenOf, replaceKeyword } from '@/mixins/hotel/list/choices'
import { hotelGoBack } from '@/mixins/hotel/list/goBack'
import type { HotelPage } from '@/mixins/hotel/list/hotelPage'
import { bonusPanel, groupOffer, hotelFilter3Mixin, searchPanel } from './hotelFilter3'
import { prefetchedHotels, searchHotels } from './searchHotels'

declare module '@/common/settings' {
  interface Settings {
    /** Where the phone is; the home's recommendations lead to its hotels. */
    HotelSearchDataTemp?: Pick<HotelSearchData, 'DestId' | 'DestName' | 'CityId' | 'CityName'>
  }
}

export type HotelListPage = ReturnType<typeof HotelList3Page>

/** The hotels of a city for a stay, filtered and sorted, as a list or on a map. Domestic hotels only. */
export function HotelList3Page() {
  const page = usePage()
  const bonus = useIndexHotelStore()
  const config = useConfigStore()

  const state = shallowReactive({
    CityId: '',
    CityName: '',
    isBusiness: true,
    /** What the shown hotels were searched with, as chips. */
    checkConditions: [] as HotelCondition[],
    /** A search with the city that was picked in the header. */
    picked: undefined as HotelSearchData | undefined,
    isShowMap: false,
    /** "latitude,longitude"; empty for the middle of the city */
    mapDragendPosition: '',
    personalPosition: undefined as { Longitude: number, Latitude: number } | undefined,
    /** True until the user dismisses it. */
    isShowMapTravelStandard: true,
    /** Loading the panels' filters failed. */
    hasFilterFailed: false,
  })
  let fromPage: string | undefined
  let asked: HotelSearchParams
  /** Takes over what was chosen on the page that was opened last. */
  let comeBack: (() => unknown) | undefined

  const stay = hotelStayMixin()
  const filter = hotelFilter3Mixin({ getList, isBusiness: () => state.isBusiness })
  const { chosen, hotelFilters } = filter
  const keyword = computed(() => chosen.value.find(({ Type }) => Type === 'IndexKey'))

  // ---- hotels

  let isOpening = true
  const list = pagedList<HotelRow, HotelPage>(async (Index) => {
    const params = { ...asked, Page: { ...asked.Page!, Index } }
    const known = isOpening ? prefetchedHotels(params) : undefined
    isOpening = false
    return searchHotels(params, await known)
  })
  watch(() => list.answer?.RankList, ranks => ranks && (filter.RankList.value = ranks))

  /** A hotel that was asked for by name stands alone; the others are its neighbours. */
  const isSingle = computed(() => state.checkConditions.some(({ Type, Value }) => Type === 'IndexKey' && Value.startsWith('1_')))
  const hotelList = computed(() => isSingle.value ? list.rows.filter(({ IsCurrent }) => IsCurrent) : list.rows)
  const isSearching = computed(() => list.status === 'loading' && !list.rows.length)
  const hasFailed = computed(() => list.isEmpty ? !!list.answer!.isRefused : list.status === 'more' && !list.rows.length)
  const recommendHotelList = computed(() => isSingle.value ? list.rows.filter(({ IsCurrent }) => !IsCurrent) : [])

  /** Searches from the first page on, with what is chosen now. */
  async function getList() {
    state.checkConditions = globalData.hotelConditions = filter.conditions()
    hotelToSetSettings()
    asked = {
      ...hotelSearchParams(getHotelSearch(), state.checkConditions, Number(state.isBusiness)),
      ...state.isShowMap && { SearchType: 1, ClientLocationGaode: state.mapDragendPosition },
    }
    // The map keeps its hotels until the new search has ended.
    if (!state.isShowMap) list.clear()
    scrollPageTo(0, 0, page)
    try {
      await list.reload()
    }
    catch (error) {
      list.clear()
      throw error
    }
    if (state.isShowMap && list.isEmpty) Toast(list.answer!.message ?? '您选择的位置区域暂无酒店')
  }

  function hotelToSetSettings() {
    const [area] = chosen.value.filter(({ Type }) => Type === 'Area')
    changeHotelSearch({
      CityId: state.CityId,
      CityName: state.CityName,
      Date: stay.Date.value,
      Rank: filter.hotelCheckRank.value,
      Price: [],
      Stars: [],
      IndexKey: keyword.value ? { Id: keyword.value.Value, Name: keyword.value.Name } : noKeyword,
      searchAreaData: area ?? {},
    })
  }

  // ---- the city and what it offers

  async function GetSearchParamData() {
    const { CityId } = state
    const { postion: { Name = '', Location = [], CoordType } = {} } = getHotelSearch()
    const isLocated = Location.length === 2
    state.hasFilterFailed = false
    const reply = await ask(ScatteredGetHotelFilter, {
      DestCode: CityId,
      DataType: [4, 5, 6, 7, 8],
      from: 'HotelList',
      FilterList: isLocated ? [Name] : [],
      ExternalId: GetSettings().ProcessInstanceId ?? '',
      ...isLocated && { ClientLocation: Location.join(), CoordType },
    })
    if (CityId !== state.CityId) return
    if (!GetResultState(reply)) {
      state.hasFilterFailed = true
      return Toast(messageOf(reply))
    }
    hotelFilters.value = reply
    chooseCouponTag()
  }

  /** Takes effect with the next search. */
  function chooseCouponTag() {
    const { value: tags } = filter.fastTagList
    const coupon = tags.length && takeSetting('hotelCouponFilter')
    const tag = tags.find(({ Value, IsSelect }) => Value === coupon && !IsSelect)
    if (tag) chosen.value = [...chosen.value, { Value: tag.Value, Name: tag.Name, Type: 'header' }]
  }

  /** Nothing that was chosen in the old city counts in the new one. */
  function changeCity(search: HotelSearchData) {
    const { CityId = '', CityName = '' } = search
    changeHotelSearch(search)
    Object.assign(state, { CityId, CityName })
    filter.clear()
    hotelFilters.value = undefined
    void GetSearchParamData()
    if (state.isBusiness) void bonus.getSavingBonusRule(CityId).catch(() => {})
  }

  function changeKeyword(other: HotelKeyword = noKeyword) {
    if (other.Id === (keyword.value?.Value ?? '')) return
    chosen.value = replaceKeyword(chosen.value, keywordCondition(other))
  }

  const rulesIn = (conditions: HotelCondition[]) => chosenOf(conditions, 'savingBonus').map(({ Value }) => Value).join()
  // Applies the rules also when their panel closes without its button, or when the city's rules arrive late.
  watch([filter.screenType, () => bonus.savingBonusselectedList], ([opened]) => {
    if (opened !== bonusPanel && rulesIn(filter.conditions()) !== rulesIn(state.checkConditions)) filter.savingBonusQuery()
  })

  // ---- the header's search: applied only when confirmed

  const pickedStay = reactive(hotelStayMixin())

  watch(filter.screenType, (opened) => {
    if (opened !== searchPanel) return
    state.picked = undefined
    pickedStay.getSystemTime(stay.Date.value)
    $Sensors.clickTrack('hotel_list_search_popup_click', '酒店_列表页_搜索弹窗')
  })

  function headerSearchConfirm() {
    const { picked } = state
    filter.hotelMaskClick()
    stay.getSystemTime(pickedStay.Date)
    if (picked?.CityId !== undefined) {
      if (picked.CityId === state.CityId) changeHotelSearch(picked)
      else changeCity(picked)
      changeKeyword(picked.IndexKey)
    }
    return getList()
  }

  /** The city page writes its choice straight to the stored search, but here it must wait for the confirmation. */
  function getDest() {
    const before = getHotelSearch()
    comeBack = () => {
      const picked = getHotelSearch()
      changeSettings({ HotelSearchData: before })
      if (JSON.stringify(picked) !== JSON.stringify(before)) state.picked = picked
    }
    navigateTo('/pages/product3.0/hotel/destination/city', { isInternational: 0, internationalFlag: 1 })
  }

  function checkBusiness() {
    filter.hotelMaskClick()
    comeBack = () => {
      if (takeSetting('isHotelDetailBack')) return
      changeKeyword(getHotelSearch().IndexKey)
      return getList()
    }
    navigateTo('/pages/product3.0/hotel/business/business', { isInternational: false })
  }

  // ---- map

  watch(
    () => String([state.CityId, ...chosenOf(chosen.value, 'IndexKey', 'Area').map(({ Value }) => Value)]),
    () => Object.assign(state, { mapDragendPosition: '', personalPosition: undefined }),
    { flush: 'sync' },
  )

  function handleSwitchMap() {
    state.isShowMap = !state.isShowMap
    state.mapDragendPosition = ''
    list.clear()
    return getList()
  }

  function mapDragend(centre: string) {
    state.mapDragendPosition = centre
    return getList()
  }

  /** Searches around the phone, after a question when it is in another city. */
  async function getCityByLocation() {
    let city: LocatedCity
    try {
      city = await getCurrentCity(productTypeConfig.hotel)
    }
    catch (error) {
      if (error === undefined || isPositionDenied(error)) return
      state.personalPosition = undefined
      return Toast('定位失败,请手动选择')
    }
    if (currentPage() !== page) return
    // `Value` and `Name` can be those of a district.
    const { Name, CityName, locationInfo: { latitude, longitude } } = city
    const CityId = `5_${city.CityId}`
    const isElsewhere = CityId !== state.CityId
    if (isElsewhere && !(await Confirm('提示', `当前定位城市为${CityName},是否切换`, '是', '否', true)).confirm) return
    changeHotelSearch({ postion: { Name: `13_${Name}`, Location: [latitude, longitude], CoordType: '' } })
    if (isElsewhere) changeCity({ CityId, CityName, DestId: CityId, DestName: CityName })
    Object.assign(state, { mapDragendPosition: `${latitude},${longitude}`, personalPosition: { Longitude: longitude, Latitude: latitude } })
    return getList()
  }

  // ---- page lifecycle

  onLoad(({ veldra, frompage, 'from-private-recommend': isFromRecommendation }) => {
    fromPage = frompage
    const { bookingMethod = 1, HotelSearchDataTemp } = changeSettings({ isHotelDetailBack: false, isInternationalHotel: false })
    state.isBusiness = Number(bookingMethod) !== 0
    if (isFromRecommendation && HotelSearchDataTemp && HotelSearchDataTemp.CityId !== getHotelSearch().CityId) {
      changeHotelSearch({ ...HotelSearchDataTemp, IndexKey: noKeyword, postion: {} })
    }

    const { CityId = '', CityName = '', Date, Rank = 1, IndexKey } = getHotelSearch()
    Object.assign(state, { CityId, CityName })
    stay.getSystemTime(Date)
    filter.hotelCheckRank.value = String(Rank)
    chosen.value = [...keywordCondition(IndexKey), ...veldra === '1' ? [groupOffer] : []]
    void GetSearchParamData()
    return getList()
  })

  onShow(() => {
    markOftenUsed()
    const takeOver = comeBack ?? refresh
    comeBack = undefined
    return takeOver()
  })

  onReachBottom(list.next)

  function markOftenUsed() {
    const { hotelOftenUsedList = [] } = globalData
    if (!hotelOftenUsedList.length || !list.rows.length) return
    for (const row of list.rows) row.IsUsuallyUsed ||= hotelOftenUsedList.includes(row.HotelId)
    globalData.hotelOftenUsedList = []
  }

  /** The detail page may have changed the stay, and the network may be back. */
  function refresh() {
    const { Date } = getHotelSearch()
    const hasOtherDays = takeSetting('isHotelDetailBack') && String(Date) !== String(stay.Date.value)
    if (hasOtherDays) stay.getSystemTime(Date)
    if (hasOtherDays || hasFailed.value) return getList()
  }

  return reactive({
    ...toRefs(state),
    ...stay,
    ...filter,
    pickedStay,
    list,
    hotelList,
    recommendHotelList,
    isSearching,
    hasFailed,
    isComplete: computed(() => !isSearching.value && (isSingle.value || list.status === 'noMore')),
    getList,
    showSavingBonus: computed(() => config.openSavingBonus && state.isBusiness && !!bonus.savingBonusRuleInfo.Rules?.length),
    hasSavingBonus: computed(() => bonus.savingBonusselectedList.length > 0),
    /** The city in the header's search, with the part of it that was picked. */
    maskText: computed(() => {
      const { CityName, IndexKey } = state.picked ?? { CityName: state.CityName }
      return [CityName, IndexKey?.Name].filter(Boolean).join('，')
    }),
    keyword,
    GetSearchParamData,
    headerSearchConfirm,
    getDest,
    checkBusiness,
    handleSwitchMap,
    mapDragend,
    getCityByLocation,
    hotelGoBack: () => hotelGoBack(fromPage),
  })
}
