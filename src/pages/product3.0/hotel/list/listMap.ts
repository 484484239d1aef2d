import { shallowReactive, toRefs, watch } from 'vue'
import { closeOnBack } from '@/kit/closeOnBack'
import { draft } from '@/kit/draft'
import { currentPage, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { agrees, Toast } from '@/common/feedback'
import { type HotelPlace, placeAround } from '@/common/hotel/place'
import { getCurrentCity, isPositionDenied, latLonOf, type LocatedCity, type MapPoint } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'

interface MapHost {
  CityId(): string
  /** The keyword and the area that are chosen. */
  places(): string[]
  /** Another place, maybe in the same city. */
  move(place: HotelPlace): void
  clearHotels(): void
  getList(): Promise<void>
}

/** Whether the hotels show on the map, and around which point they are searched there. */
export function listMap(host: MapHost) {
  const page = usePage()
  const state = shallowReactive({
    isShowMap: draft('isShowMap', (): boolean => state.isShowMap)() ?? false,
    /** "latitude,longitude"; empty for the middle of the city */
    mapDragendPosition: '',
    personalPosition: undefined as MapPoint | undefined,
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

  closeOnBack(() => state.isShowMap, handleSwitchMap)

  function mapDragend(centre: string) {
    state.mapDragendPosition = centre
    return host.getList()
  }

  /** Searches around the phone, after a question when it is in another city. */
  async function getCityByLocation() {
    const searched = () => String([host.CityId(), ...host.places(), state.isShowMap, state.mapDragendPosition])
    const before = searched()
    let city: LocatedCity
    try {
      city = await getCurrentCity(productTypeConfig.hotel)
    }
    catch (error) {
      return error === undefined || isPositionDenied(error) ? undefined : Toast('定位失败,请手动选择')
    }
    // What he has chosen or searched since stands.
    if (currentPage() !== page || searched() !== before) return
    const place = placeAround(city)
    const isElsewhere = !isSameId(place.CityId, host.CityId())
    if (isElsewhere && !await agrees(`当前定位城市为${place.CityName},是否切换`, '是', '否')) return
    host.move(place)
    Object.assign(state, { mapDragendPosition: city.point ? latLonOf(city.point) : '', personalPosition: city.point })
    return host.getList()
  }

  return { ...toRefs(state), handleSwitchMap, mapDragend, getCityByLocation }
}
