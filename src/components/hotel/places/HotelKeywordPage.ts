import { reactive, toRefs } from 'vue'
import { navigateBack, navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { abroadHotelSearchPrompts } from '@/common/endpoints/hotel/abroad'
import { GetHotelsNearby, type HotelPrompt, SearchPrompts } from '@/common/endpoints/hotel/search'
import { frequentlyUsedBusinessSearchApi, type FrequentlyUsedItem } from '@/common/endpoints/member/frequentlyUsed'
import {
  businessAreas,
  chooseKeyword,
  type ChosenKeyword,
  getHotelPlaces,
  getKeywordCity,
  getKeywordHistory,
  type KeywordSearch,
  setKeywordHistory,
  typeNames,
} from '@/common/hotel/keywords'
import { addOftenUsedHotel, showOftenUsed } from '@/common/hotel/oftenUsed'
import { getHotelSearch } from '@/common/hotel/search'
import type { FilterItem } from '@/common/hotel/types'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, isBusinessBooking } from '@/common/settings'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { typedSearch } from '@/mixins/search/typedSearch'

/** A suggestion, with the words that stand out in it. */
interface Suggestion extends Omit<HotelPrompt, 'Type'> {
  TypeName?: string
  analyzeWords: string[]
}

const idOf = (value: string) => value.split('_')[1] ?? ''
const without = (value: string, list: ChosenKeyword[]) => list.filter(({ Value }) => Value !== value)

/**
 * Narrows the hotel search to one hotel, brand, place or word. The two older generations know no hotels until somebody
 * types; the first asks abroad for the same as at home.
 */
export function HotelKeywordPage(generation: 1 | 2 | 3 = 3) {
  const isFirst = generation === 1
  const isNewest = generation === 3
  const isTracked = generation !== 2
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
    /** Loading the places failed. */
    failure: undefined as string | undefined,
    oftenLiveData: [] as FrequentlyUsedItem[],
    oftenLookData: [] as FrequentlyUsedItem[],
    nearHotelList: [] as FilterItem[],
    showOftenLiveData: false,
    /** In the first generation typing has a view of its own. */
    isSearching: false,
  })
  const search = typedSearch<Suggestion>(key => state.isInternational && !isFirst ? promptsAbroad(key) : promptsAtHome(key))
  const kind = (): KeywordSearch => state.isInternational ? 'abroad' : isVeldra ? 'veldra' : 'home'

  /** The first generation reloads each time it shows. */
  const onOpen = isFirst ? onShow : onLoad
  onOpen(async () => {
    const { isInternationalHotel } = changeSettings({ isHotelDetailBack: true })
    state.isInternational = !!isInternationalHotel && !isVeldra
    state.cityId = await getKeywordCity(state.isInternational)
    state.HistoryData = getKeywordHistory(kind()).filter(({ CityId }) => isSameId(CityId, state.cityId))
    await Promise.all([
      isNewest && getNearHotel(),
      isNewest && !isVeldra && getOftenData(),
      isVeldra || GetDataList(),
    ])
  })

  // ---- what can be chosen without typing

  async function GetDataList() {
    state.failure = undefined
    try {
      const places = await getHotelPlaces(state.cityId, state.isInternational && !isFirst, isTracked)
      const { HotelBrand = [], HotelBusiness = [], HotelStation = [], HotelArea = [] } = places
      Object.assign(state, { BrandData: HotelBrand, BusinessData: HotelBusiness, StationData: HotelStation, AreaData: HotelArea })
    }
    catch (error) {
      state.failure = failureText(error)
      throw error
    }
  }

  function getOftenData() {
    const params = {
      productType: productTypeConfig.hotel,
      arrivalCity: idOf(state.cityId),
      isWork: Number(isBusinessBooking()),
    }
    return showOftenUsed(state.cityId, () => $request({ apiName: frequentlyUsedBusinessSearchApi, params }), ({ data }) => {
      state.oftenLiveData = data?.frequentlyUsed ?? []
      state.oftenLookData = data?.frequentlySaw ?? []
    })
  }

  async function getNearHotel() {
    const { Location } = getHotelSearch(state.isInternational).postion ?? {}
    if (!Location?.length) return
    const reply = await $request({ apiName: GetHotelsNearby, params: { ClientLocation: Location.join() } }).catch(() => undefined)
    state.nearHotelList = (reply?.HotelList ?? []).slice(0, 6).map(({ HotelName: Name, HotelId }) => ({ Name, Value: `1_${HotelId}` }))
  }

  // ---- suggestions while typing

  const searchCityEvent = () => (state.isSearching = true)

  function cancelSearchEvent() {
    state.isSearching = false
    search.SearchValue.value = ''
  }

  async function promptsAtHome(Key: string): Promise<Suggestion[] | undefined> {
    const { Date: days = [] } = getHotelSearch(state.isInternational)
    const [DepartureDate = '', ArrivalDate = ''] = days.length === 2 ? days : []
    const params = { DestCode: state.cityId, Key, DepartureDate, ArrivalDate }
    const label = isTracked ? '国内酒店_品牌_关键字搜索' : undefined
    const { AnalyzeWords = [], PromptList = [] } = await trackedRequest(label, { apiName: SearchPrompts, params })
    const analyzeWords = AnalyzeWords.map(word => word.replace(/[()（）]/g, ''))
    const prompts = isVeldra ? PromptList.filter(({ Type }) => Type === 1) : PromptList
    return PromptList.length ? prompts.map(({ Type, ...prompt }) => ({ ...prompt, TypeName: typeNames[Type], analyzeWords })) : undefined
  }

  async function promptsAbroad(key: string): Promise<Suggestion[] | undefined> {
    const label = isTracked ? '国际酒店_品牌_关键字搜索' : undefined
    const { data } = await trackedRequest(label, { apiName: abroadHotelSearchPrompts, params: { destCode: state.cityId, key } })
    return data?.PromptList?.length
      ? data.PromptList.map(({ TypeDesc, ...prompt }) => ({ ...prompt, TypeName: TypeDesc, analyzeWords: [key] }))
      : undefined
  }

  const canAddOften = ({ TypeName, IsUsuallyUsed }: Suggestion) => TypeName === '酒店' && !IsUsuallyUsed && !state.isInternational && isNewest

  /** Hotels that are being added: a second tap must not add one twice. */
  const adding = new Set<string>()

  async function handelAddOften({ FilterValue, Text, Logo }: Suggestion) {
    if (adding.has(FilterValue)) return
    adding.add(FilterValue)
    await addOftenUsedHotel(Number(idOf(FilterValue)), Text, Logo).finally(() => adding.delete(FilterValue))
    // Further typing may have replaced the row that was tapped.
    for (const found of search.SearchData.value) found.IsUsuallyUsed ||= found.FilterValue === FilterValue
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
    businessAreas.give(places, () => navigateTo(isFirst ? '/pages/hotel/point/point' : '/pages/product3.0/hotel/point/point'))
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
