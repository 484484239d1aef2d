import { computed, reactive, shallowReactive, toRefs } from 'vue'
import { emitEvent } from '@/kit/events'
import { navigateBack, onLoad } from '@/kit/page'
import { abroadHotelRegionSearch, type Destination } from '@/common/endpoints/abroadHotel'
import { getHotelCities, getInternationalHotelCities, loadInternationalHotelCityList } from '@/common/hotel/cities'
import { showOftenUsedCities } from '@/common/hotel/oftenUsed'
import { changeHotelSearch, getHotelSearch, IsAreaId } from '@/common/hotel/search'
import { noKeyword, searchAroundPhone } from '@/common/hotel/searchForm'
import type { LocatedCity } from '@/common/position'
import { productTypeConfig } from '@/common/products'
import { $Sensors } from '@/common/sensors'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { trackedRequest } from '@/common/trackedRequest'
import { cityPosition } from '@/components/city/cityPosition'
import { typedSearch } from '@/mixins/typedSearch'

/** A city, or a part of one whose `Name` is "上海，陆家嘴". */
type Choice = Pick<Destination, 'Name' | 'Value' | 'CityId'> & Partial<Destination>

interface Cities {
  hotCityList: Choice[]
  /** Under their first letters. */
  groups: { letter: string, cities: Choice[] }[]
}

const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ']

async function citiesAtHome(): Promise<Cities> {
  const { allCityList, hotCityList } = await getHotelCities()
  const groups = letters.map(letter => ({ letter, cities: allCityList.filter(({ NameFirst }) => NameFirst === letter) }))
  return { hotCityList, groups: groups.filter(({ cities }) => cities.length) }
}

async function citiesAbroad(): Promise<Cities> {
  const { allCityList, hotCityList } = await getInternationalHotelCities()
  return { hotCityList, groups: allCityList.map(({ firstENLetter: letter, hotCityResList: cities }) => ({ letter, cities })) }
}

/** The cities of one side, once they are there. */
function citySide(get: () => Promise<Cities>) {
  const side = shallowReactive({ hotCityList: [], groups: [], hasFailed: false, load } as Cities & { hasFailed: boolean, load: typeof load })
  async function load() {
    side.hasFailed = false
    try {
      Object.assign(side, await get())
    }
    catch (error) {
      side.hasFailed = true
      throw error
    }
  }
  return side
}

/** Chooses where the hotels of the next search are. The second generation knows no earlier choices. */
export function HotelCityPage(isSecond = false) {
  const state = reactive({
    isInternational: true,
    /** 0 both sides, 1 only the one at home, 2 only the one abroad. */
    internationalFlag: 0,
    oftenUsedCities: [] as Choice[],
    showAllOftenUsed: false,
  })
  const atHome = citySide(citiesAtHome)
  const abroad = citySide(citiesAbroad)
  const side = computed(() => state.isInternational ? abroad : atHome)

  /** Only in the second generation; the newest shows `CityPosition`. */
  const position = cityPosition(productTypeConfig.hotel)

  const store = useCommonStore()
  const history = computed(() => store.history.hotel as Choice[])

  onLoad(({ isInternational, internationalFlag, fromPage }) => {
    state.isInternational = isInternational !== '0' && isInternational !== ''
    state.internationalFlag = fromPage === 'hotelList3' ? 1 : Number(internationalFlag ?? 0)
    if (isSecond && !state.isInternational) void position.locate()
    return Promise.all([
      atHome.load(),
      abroad.load(),
      isSecond ? loadInternationalHotelCityList() : showOftenUsedCities(cities => (state.oftenUsedCities = cities)),
    ])
  })

  const search = typedSearch(async (keyWord) => {
    search.SearchData.value = []
    const params = { keyWord, Type: 2, internationalFlag: state.internationalFlag, CityOnly: state.isInternational }
    const { data } = await trackedRequest('酒店目的地搜索', { apiName: abroadHotelRegionSearch, params })
    return data?.length ? data.map(found => ({ ...found, words: [keyWord] })) : undefined
  })

  function checkSide(isInternational: boolean) {
    state.isInternational = isInternational
    if (isInternational) $Sensors.clickTrack('hotel_city_international_tabs_click', '酒店_城市页_国际城市页')
  }

  function checkCity({ Name, Value, CityId, international = state.isInternational, countryNameZh, Country }: Choice) {
    const [city, part = Name] = Name.split('，')
    const isOtherCity = Value !== getHotelSearch(international).CityId
    changeHotelSearch({
      CityId,
      postion: {},
      ...international && { countryName: countryNameZh || Country || '' },
      ...IsAreaId(Value)
        ? { CityName: city, DestId: Value, DestName: part, IndexKey: { Id: Value, Name: part } }
        : { CityName: Name, DestId: '', DestName: '', ...isOtherCity && { IndexKey: noKeyword } },
    }, international)
    if (!international) store.addHistory({ type: 'hotel', data: { Name, Value, CityId } })
    leave(international)
  }

  function checkPosition(city: LocatedCity) {
    searchAroundPhone(city)
    leave(false)
  }

  function leave(isInternational: boolean) {
    changeSettings({ isInternationalHotel: isInternational })
    navigateBack()
    // The page below shows by then.
    setTimeout(() => {
      emitEvent<void>('reloadIndexPageParam')
      emitEvent('confirmSelectHotelCity', { isInternational })
    }, 50)
  }

  return reactive({ ...toRefs(state), ...search, isSecond, side, position, history, checkSide, checkCity, checkPosition, clearHistory: () => store.clearHistory('hotel') })
}
