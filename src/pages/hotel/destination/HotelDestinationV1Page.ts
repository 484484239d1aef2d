import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { navigateBack, onLoad, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { initBookMethod } from '@/common/members/bookingPermission'
import { type HotelDestination, SearchHotelDestinationList } from '@/common/endpoints/hotel/cities'
import { inform } from '@/common/feedback'
import { fieldsAroundPhone, fieldsIn, searchPicked } from '@/common/hotel/searchForm'
import { getCurrentCity, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { byLetter, citiesAtHome } from '@/components/hotel/places/HotelCityPage'
import { placeBook } from '@/mixins/places/placePicker'
import { typedSearch } from '@/mixins/search/typedSearch'

declare module '@/common/settings' {
  interface Settings {
    /** The last destinations, the newest first. */
    hotelHistoryCityList412?: HotelDestination[]
    InternationalHotelHistoryCityList412?: HotelDestination[]
  }
}

const longestHistory = 8

/** This picker has a list of its own abroad. */
async function citiesAbroad() {
  const params = { CityOnly: true, Type: 1, IsInternational: true }
  const { HotCityList: hot = [], AllCityList = [] }
    = await $request({ apiName: SearchHotelDestinationList, params, config: { notNeedAbort: true } })
  return { hot, groups: byLetter(AllCityList) }
}

/** Chooses where to stay, for the first generation's hotel search. */
export function HotelDestinationV1Page() {
  const { query } = usePage()
  const state = shallowReactive({
    isInternational: query.isInternational === 'true',
    located: undefined as LocatedCity | undefined,
    showSearch: false,
  })
  const [atHome, abroad] = [placeBook(citiesAtHome), placeBook(citiesAbroad)]
  const book = computed(() => state.isInternational ? abroad : atHome)
  const historyField = () => state.isInternational ? 'InternationalHotelHistoryCityList412' : 'hotelHistoryCityList412'
  const historyCityList = computed(() => shownSettings.value[historyField()] ?? [])

  onLoad(() => {
    // Fails silently: the lists are still there to choose from.
    if (!state.isInternational) getCurrentCity(productTypeConfig.hotel).then(city => (state.located = city), () => {})
    return book.value.load()
  })

  function checkSide(isInternational: boolean) {
    const { isLogin } = GetSettings()
    if (isLogin && !initBookMethod(productTypeConfig.hotel, isInternational)) {
      return inform(isInternational ? '根据贵司的差旅标准，您目前不能使用国际酒店功能。' : '根据贵司的差旅标准，您目前不能使用国内酒店功能。', '确定')
    }
    state.isInternational = isLogin ? isInternational : !state.isInternational
    return book.value.groups.length ? undefined : book.value.load()
  }

  const search = typedSearch(async (Key) => {
    const params = { IsInternational: state.isInternational, ...state.isInternational && { CityOnly: true }, Key, Type: 2 }
    const { DestinationList } = await $request({ apiName: SearchHotelDestinationList, params })
    return DestinationList?.length ? DestinationList : undefined
  })

  function cancelSearch() {
    state.showSearch = false
    search.SearchValue.value = ''
    return search.KeyInput()
  }

  function checkCity({ Name, Value, CityId, Type, Province, Country }: HotelDestination) {
    const { isInternational } = state
    searchPicked(fieldsIn({ Name, Value, CityId }, Country, isInternational), isInternational)
    const history = [{ Name, Value, CityId, Type, Province, Country }, ...historyCityList.value.filter(other => other.Value !== Value)]
    changeSettings({ isInternationalHotel: isInternational, [historyField()]: history.slice(0, longestHistory) })
    navigateBack()
  }

  function checkPosition(city: LocatedCity) {
    searchPicked(fieldsAroundPhone(city, city.Address))
    changeSettings({ isInternationalHotel: false })
    navigateBack()
  }

  return reactive({
    ...toRefs(state),
    ...search,
    isNeedInternational: inChannel('destinationsOfBothSides'),
    checkDestId: query.id,
    historyCityList,
    book,
    checkSide,
    cancelSearch,
    checkCity,
    checkPosition,
  })
}
