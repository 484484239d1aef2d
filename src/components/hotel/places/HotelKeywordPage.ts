import { reactive, toRefs } from 'vue'
import { navigateBack, navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import { abroadHotelSearchPrompts } from '@/common/endpoints/abroadHotel'
import { hotelEndpoints, type HotelPrompt } from '@/common/endpoints/b2b/hotel'
import { type FrequentlyUsedItem, frequentlyUsedBusinessSearchApi } from '@/common/endpoints/member'
import { globalData } from '@/common/globalData'
import { chooseKeyword, type ChosenKeyword, getHotelPlaces, getKeywordCity, getKeywordHistory, type KeywordSearch, setKeywordHistory } from '@/common/hotel/keywords'
import { addOftenUsedHotel, showOftenUsed } from '@/common/hotel/oftenUsed'
import { getHotelSearch } from '@/common/hotel/search'
import type { FilterItem } from '@/common/hotel/types'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { trackedRequest } from '@/common/trackedRequest'
import { typedSearch } from '@/mixins/typedSearch'

/** A suggestion, with the words that stand out in it. */
interface Suggestion extends Omit<HotelPrompt, 'Type'> {
  TypeName?: string
  analyzeWords: string[]
}

const typeNames: Partial<Record<number, string>> = { 1: '酒店', 2: '地标', 3: '商圈', 4: '行政区', 5: '城市', 6: '品牌', 11: '关键字' }

const idOf = (value: string) => value.split('_')[1] ?? ''
const without = (value: string, list: ChosenKeyword[]) => list.filter(({ Value }) => Value !== value)

/**
 * Narrows the hotel search to one hotel, brand, place or word. The two older generations know no hotels until somebody
 * types; the first asks abroad for the same as at home.
 */
export function HotelKeywordPage(generation: 1 | 2 | 3 = 3) {
  const isFirst = generation === 1
  const isNewest = generation === 3
  /** The hotel group's own search: only hotels, and each choice opens one. */
  const isVeldra = usePage().query.isVeldra === '1'

  const state = reactive({
    isInternational: false,
    cityId: '',
    HistoryData: [] as ChosenKeyword[],
    BrandData: [] as FilterItem[],
    BusinessData: [] as FilterItem[],
    StationData: [] as FilterItem[],
    AreaData: [] as FilterItem[],
    /** The places did not come. */
    hasFailed: false,
    oftenLiveData: [] as FrequentlyUsedItem[],
    oftenLookData: [] as FrequentlyUsedItem[],
    nearHotelList: [] as FilterItem[],
    showOftenLiveData: false,
    /** In the first generation typing has a view of its own. */
    isSearching: false,
  })
  const search = typedSearch<Suggestion>(key => state.isInternational && !isFirst ? promptsAbroad(key) : promptsAtHome(key))
  const kind = (): KeywordSearch => state.isInternational ? 'abroad' : isVeldra ? 'veldra' : 'home'

  /** The first generation begins anew whenever it shows. */
  const onOpen = isFirst ? onShow : onLoad
  onOpen(async () => {
    const { isInternationalHotel = false } = changeSettings({ isHotelDetailBack: true })
    state.isInternational = isInternationalHotel
    state.cityId = getKeywordCity(isInternationalHotel)
    state.HistoryData = getKeywordHistory(kind()).filter(({ CityId }) => CityId === state.cityId)
    await Promise.all([
      isNewest && getNearHotel(),
      isNewest && !isVeldra && getOftenData(),
      isVeldra || GetDataList(),
    ])
  })

  // ---- what can be chosen without typing

  async function GetDataList() {
    state.hasFailed = false
    try {
      const { HotelBrand = [], HotelBusiness = [], HotelStation = [], HotelArea = [] } = await getHotelPlaces(state.cityId, state.isInternational && !isFirst)
      Object.assign(state, { BrandData: HotelBrand, BusinessData: HotelBusiness, StationData: HotelStation, AreaData: HotelArea })
    }
    catch (error) {
      state.hasFailed = true
      throw error
    }
  }

  function getOftenData() {
    const params = { productType: productTypeConfig.hotel, arrivalCity: idOf(state.cityId), isWork: Number(GetSettings().bookingMethod ?? 1) }
    return showOftenUsed(state.cityId, () => $request({ apiName: frequentlyUsedBusinessSearchApi, params }), ({ data }) => {
      state.oftenLiveData = data?.frequentlyUsed ?? []
      state.oftenLookData = data?.frequentlySaw ?? []
    })
  }

  async function getNearHotel() {
    const { Location } = getHotelSearch(state.isInternational).postion ?? {}
    if (!Location?.length) return
    const reply = await $request({ apiName: hotelEndpoints.GetHotelsNearby, params: { ClientLocation: Location.join() } }).catch(() => undefined)
    state.nearHotelList = (reply?.HotelList ?? []).slice(0, 6).map(({ HotelName: Name, HotelId }) => ({ Name, Value: `1_${HotelId}` }))
  }

  // ---- what somebody types

  const searchCityEvent = () => (state.isSearching = true)

  function cancelSearchEvent() {
    state.isSearching = false
    search.SearchValue.value = ''
  }

  async function promptsAtHome(Key: string): Promise<Suggestion[] | undefined> {
    const { Date: days = [] } = getHotelSearch(state.isInternational)
    const [DepartureDate = '', ArrivalDate = ''] = days.length === 2 ? days : []
    const params = { DestCode: state.cityId, Key, DepartureDate, ArrivalDate }
    const { AnalyzeWords = [], PromptList = [] } = await trackedRequest('国内酒店_品牌_关键字搜索', { apiName: hotelEndpoints.SearchPrompts, params })
    const analyzeWords = AnalyzeWords.map(word => word.replace(/[()（）]/g, ''))
    const prompts = isVeldra ? PromptList.filter(({ Type }) => Type === 1) : PromptList
    return PromptList.length ? prompts.map(({ Type, ...prompt }) => ({ ...prompt, TypeName: typeNames[Type], analyzeWords })) : undefined
  }

  async function promptsAbroad(key: string): Promise<Suggestion[] | undefined> {
    const { data } = await trackedRequest('国际酒店_品牌_关键字搜索', { apiName: abroadHotelSearchPrompts, params: { destCode: state.cityId, key } })
    return data.PromptList?.length ? data.PromptList.map(({ TypeDesc, ...prompt }) => ({ ...prompt, TypeName: TypeDesc, analyzeWords: [key] })) : undefined
  }

  const canAddOften = ({ TypeName, IsUsuallyUsed }: Suggestion) => TypeName === '酒店' && !IsUsuallyUsed && !state.isInternational && isNewest

  /** Hides the button at once, so that nobody adds a hotel twice. */
  async function handelAddOften(suggestion: Suggestion) {
    suggestion.IsUsuallyUsed = true
    try {
      await addOftenUsedHotel(Number(idOf(suggestion.FilterValue)), suggestion.Text, suggestion.Logo)
    }
    catch (refusal) {
      suggestion.IsUsuallyUsed = false
      throw refusal
    }
    await getOftenData()
  }

  // ---- the choice

  function CheckItem(tag: FilterItem) {
    choose({ ...tag, CityId: state.cityId }, without(tag.Value, state.HistoryData.slice(0, 7)))
  }

  function checkSearch({ Text: Name, FilterValue: Value }: Suggestion) {
    choose({ CityId: state.cityId, Name, Value }, without(Value, state.HistoryData).slice(0, 7))
  }

  function choose(chosen: ChosenKeyword, others: ChosenKeyword[]) {
    state.HistoryData = chooseKeyword(kind(), chosen, others)
    if (isVeldra) toDetail(chosen)
    else navigateBack()
  }

  const toDetail = ({ Value }: FilterItem) => navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: idOf(Value) })

  function clearHistory() {
    state.HistoryData = []
    setKeywordHistory(kind(), [])
  }

  const toBrand = () => navigateTo(isFirst ? '/pages/hotel/brand/brand' : '/pages/product3.0/hotel/brand/brand')

  function toPoint(places: FilterItem[]) {
    globalData.HotelPoiData = places
    navigateTo(isFirst ? '/pages/hotel/point/point' : '/pages/product3.0/hotel/point/point')
  }

  return reactive({
    ...toRefs(state),
    ...search,
    isFirst,
    isNewest,
    isVeldra,
    GetDataList,
    searchCityEvent,
    cancelSearchEvent,
    canAddOften,
    handelAddOften,
    CheckItem,
    checkSearch,
    toDetail,
    clearHistory,
    toBrand,
    toPoint,
  })
}
