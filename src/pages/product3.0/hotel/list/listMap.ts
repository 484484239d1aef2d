import { shallowReactive, toRefs, watch } from 'vue'
import { currentPage, usePage } from '@/kit/page'
import { Confirm, Toast } from '@/common/feedback'
import { changeHotelSearch } from '@/common/hotel/search'
import type { HotelSearchData } from '@/common/hotel/types'
import { getCurrentCity, isPositionDenied, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'

interface MapHost {
  CityId(): string
  /** The keyword and the area that are chosen. */
  places(): string[]
  changeCity(search: HotelSearchData): void
  clearHotels(): void
  getList(): Promise<void>
}

/** Whether the hotels show on the map, and around which point they are searched there. */
export function listMap(host: MapHost) {
  const page = usePage()
  const state = shallowReactive({
    isShowMap: false,
    /** "latitude,longitude"; empty for the middle of the city */
    mapDragendPosition: '',
    personalPosition: undefined as { Longitude: number, Latitude: number } | undefined,
    /** True until the user dismisses it. */
    isShowMapTravelStandard: true,
  })

  watch(
    () => String([host.CityId(), ...host.places()]),
    () => Object.assign(state, { mapDragendPosition: '', personalPosition: undefined }),
    { flush: 'sync' },
  )

  function handleSwitchMap() {
    state.isShowMap = !state.isShowMap
    state.mapDragendPosition = ''
    host.clearHotels()
    return host.getList()
  }

  function mapDragend(centre: string) {
    state.mapDragendPosition = centre
    return host.getList()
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
    const isElsewhere = CityId !== host.CityId()
    if (isElsewhere && !(await Confirm('提示', `当前定位城市为${CityName},是否切换`, '是', '否', true)).confirm) return
    changeHotelSearch({ postion: { Name: `13_${Name}`, Location: [latitude, longitude], CoordType: '' } })
    if (isElsewhere) host.changeCity({ CityId, CityName, DestId: CityId, DestName: CityName })
    Object.assign(state, { mapDragendPosition: `${latitude},${longitude}`, personalPosition: { Longitude: longitude, Latitude: latitude } })
    return host.getList()
  }

  return { ...toRefs(state), handleSwitchMap, mapDragend, getCityByLocation }
}
