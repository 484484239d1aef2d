import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { navigateBack, onLoad, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { initBookMethod } from '@/common/members/bookingPermission'
import { type HotelDestination, SearchHotelDestinationList } from '@/common/endpoints/hotel/cities'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { searchAroundPhone, searchIn } from '@/common/hotel/searchForm'
import { getCurrentCity, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { failureText } from '@/common/refusals'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, shownSettings } from '@/common/settings'
import { typedSearch } from '@/mixins/search/typedSearch'

interface Cities {
  HotList: HotelDestination[]
  allCityList: { NameFirst: string, List: HotelDestination[] }[]
}

declare module '@/common/settings' {
  interface Settings {
    /** The last destinations, the newest first. */
    hotelHistoryCityList412?: HotelDestination[]
    InternationalHotelHistoryCityList412?: HotelDestination[]
  }
}

declare module '@/common/globalData' {
  interface GlobalData {
    HotelDestinationList?: Cities
    InternationalHotelDestinationList?: Cities
  }
}

const scopes = {
  home: { history: 'hotelHistoryCityList412', cache: 'HotelDestinationList' },
  abroad: { history: 'InternationalHotelHistoryCityList412', cache: 'InternationalHotelDestinationList' },
} as const
const longestHistory = 8

async function askCities(IsInternational: boolean): Promise<Cities> {
  const params = { CityOnly: true, Type: 1, IsInternational }
  const config = { notNeedAbort: true }
  const { HotCityList = [], AllCityList = [] } = await $request({ apiName: SearchHotelDestinationList, params, config })
  const groups = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
    .map(NameFirst => ({ NameFirst, List: AllCityList.filter(city => city.NameFirst === NameFirst) }))
  return { HotList: HotCityList, allCityList: groups.filter(({ List }) => List.length) }
}

/** Chooses where to stay, for the first generation's hotel search. */
export function HotelDestinationV1Page() {
  const { query } = usePage()
  const state = shallowReactive({
    isInternational: query.isInternational === 'true',
    cities: undefined as Cities | undefined,
    failure: undefined as string | undefined,
    located: undefined as LocatedCity | undefined,
    showSearch: false,
  })
  const scope = () => scopes[state.isInternational ? 'abroad' : 'home']
  const historyCityList = computed(() => shownSettings.value[scope().history] ?? [])

  onLoad(() => {
    // Fails silently: the lists are still there to choose from.
    if (!state.isInternational) getCurrentCity(productTypeConfig.hotel).then(city => (state.located = city), () => {})
    return loadCities()
  })

  async function loadCities() {
    const { cache } = scope()
    Object.assign(state, { cities: globalData[cache], failure: undefined })
    try {
      globalData[cache] ??= await askCities(state.isInternational)
    }
    catch (error) {
      if (cache === scope().cache) state.failure = failureText(error)
      throw error
    }
    if (cache === scope().cache) state.cities = globalData[cache]
  }

  function checkSide(isInternational: boolean) {
    const { isLogin } = GetSettings()
    if (isLogin && !initBookMethod(productTypeConfig.hotel, isInternational)) {
      return inform(isInternational ? '根据贵司的差旅标准，您目前不能使用国际酒店功能。' : '根据贵司的差旅标准，您目前不能使用国内酒店功能。', '确定')
    }
    state.isInternational = isLogin ? isInternational : !state.isInternational
    return loadCities()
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
    searchIn({ Name, Value, CityId }, Country, isInternational)
    const history = [{ Name, Value, CityId, Type, Province, Country }, ...historyCityList.value.filter(other => other.Value !== Value)]
    changeSettings({ isInternationalHotel: isInternational, [scope().history]: history.slice(0, longestHistory) })
    navigateBack()
  }

  function checkPosition(city: LocatedCity) {
    searchAroundPhone(city, city.Address)
    changeSettings({ isInternationalHotel: false })
    navigateBack()
  }

  return reactive({
    ...toRefs(state),
    ...search,
    isNeedInternational: inChannel('destinationsOfBothSides'),
    checkDestId: query.id,
    historyCityList,
    loadCities,
    checkSide,
    cancelSearch,
    checkCity,
    checkPosition,
  })
}
