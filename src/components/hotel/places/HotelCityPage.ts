import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { navigateBack, onLoad, usePage } from '@/kit/page'
import { abroadHotelRegionSearch, type Destination, type HotelCity } from '@/common/endpoints/hotel/cities'
import { cityLists } from '@/common/travel/cityLists'
import { showOftenUsedCities } from '@/common/hotel/oftenUsed'
import { getHotelSearch } from '@/common/hotel/search'
import { fieldsAroundPhone, fieldsIn, searchPicked } from '@/common/hotel/searchForm'
import { pickedSide } from '@/common/hotel/side'
import type { HotelSearchData } from '@/common/hotel/types'
import { getCurrentCity, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { $Sensors } from '@/common/analytics/sensors'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { takeAskedRow } from '@/mixins/pickers/picker'
import { placeBook } from '@/mixins/places/placePicker'
import { typedSearch } from '@/mixins/search/typedSearch'

/** A city, or a part of one whose `Name` is "上海，陆家嘴". */
type Choice = Pick<Destination, 'Name' | 'Value' | 'CityId'> & Partial<Destination>

interface Letter {
  letter: string
  cities: Choice[]
}

export const byLetter = <City extends HotelCity>(all: City[]) => [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']
  .map(letter => ({ letter, cities: all.filter(({ NameFirst }) => NameFirst === letter) })).filter(({ cities }) => cities.length)

export async function citiesAtHome() {
  const { allCityList, hotCityList: hot } = await cityLists.hotel.get()
  return { hot, groups: byLetter(allCityList) }
}

async function citiesAbroad() {
  const { allCityList, hotCityList: hot } = await cityLists.internationalHotel.get()
  return { hot, groups: allCityList.map(({ firstENLetter: letter, hotCityResList: cities = [] }) => ({ letter, cities })) }
}

/**
 * Chooses the destination of the next hotel search. Who asks for a row gets the search as it would be, and the stored one stays. The
 * second generation has no history.
 */
export function HotelCityPage(isSecond = false) {
  const { isInternational, internationalFlag, fromPage } = usePage().query
  const { isAsked, answer } = takeAskedRow<HotelSearchData>()
  const state = reactive({
    ...toRefs(asLeft({ isInternational: isInternational !== '0' && isInternational !== '' })),
    /** 0 both tabs, 1 only domestic, 2 only abroad. */
    internationalFlag: Number(isSecond ? fromPage === 'hotelList3' : internationalFlag ?? 0),
    oftenUsedCities: [] as Choice[],
    showAllOftenUsed: false,
    /** Only in the second generation; the newest shows `CityPosition`. Null: the phone has a position, but no city is known there. */
    located: undefined as LocatedCity | null | undefined,
  })
  const atHome = placeBook<Choice, Letter>(citiesAtHome)
  const abroad = placeBook<Choice, Letter>(citiesAbroad)
  const sideOf = (isInternational: boolean) => isInternational ? abroad : atHome
  const side = computed(() => sideOf(state.isInternational))

  /** Fails silently: the user can still choose from the lists. */
  async function locate() {
    state.located = await getCurrentCity(productTypeConfig.hotel).catch(error => state.located ?? (error === null ? null : undefined))
  }

  const store = useCommonStore()
  const history = computed(() => store.history.hotel as Choice[])

  onLoad(() => {
    if (isSecond && !state.isInternational) void locate()
    return Promise.all([
      atHome.load(),
      abroad.load(),
      isSecond ? cityLists.internationalHotel.load() : showOftenUsedCities(cities => (state.oftenUsedCities = cities)),
    ])
  })

  const search = typedSearch(async (keyWord) => {
    search.SearchData.value = []
    const internationalFlag = isSecond && !state.internationalFlag ? undefined : state.internationalFlag
    const params = { keyWord, Type: 2, internationalFlag, CityOnly: state.isInternational }
    const { data } = await trackedRequest(isSecond ? undefined : '酒店目的地搜索', { apiName: abroadHotelRegionSearch, params })
    return data?.length ? data.map(found => ({ ...found, words: [keyWord] })) : undefined
  })

  function checkSide(isInternational: boolean) {
    state.isInternational = isInternational
    if (isInternational && !isSecond) $Sensors.clickTrack('hotel_city_international_tabs_click', '酒店_城市页_国际城市页')
  }

  function checkCity({ Name, Value, CityId, international = state.isInternational, countryNameZh, Country }: Choice) {
    if (!international) store.addHistory({ type: 'hotel', data: { Name, Value, CityId } })
    leave(fieldsIn({ Name, Value, CityId }, countryNameZh || Country, international), international)
  }

  function checkPosition(city: LocatedCity | null) {
    if (!city) return locate()
    leave(fieldsAroundPhone(city), false, !isSecond)
  }

  function leave(place: ReturnType<typeof fieldsIn>, isInternational: boolean, opensSide = true) {
    if (isAsked) {
      answer({ ...getHotelSearch(isInternational), ...place })
    }
    else {
      searchPicked(place, isInternational)
      changeSettings({ isInternationalHotel: isInternational })
      if (opensSide) pickedSide.give(isInternational)
    }
    navigateBack()
  }

  const clearHistory = () => store.clearHistory('hotel')

  return reactive({
    ...toRefs(state),
    ...search,
    isSecond,
    side,
    sideOf,
    history,
    locate,
    checkSide,
    checkCity,
    checkPosition,
    clearHistory,
  })
}
