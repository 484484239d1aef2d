import { reactive, toRefs } from 'vue'
import { currentPage, usePage } from '@/kit/page'
import { GetHotelsNearby, type NearbyHotel } from '@/common/endpoints/hotel/search'
import { globalData } from '@/common/globalData'
import { cityOf, hotelPlace, placeAround } from '@/common/hotel/place'
import { noKeyword } from '@/common/hotel/searchForm'
import { changeHotelSearch } from '@/common/hotel/search'
import { getCurrentCity, isPositionDenied, latLonOf, type LocatedCity } from '@/common/travel/position'
import { productTypeConfig } from '@/common/products'
import { ask, GetResultState } from '@/common/request'
import { changeSettings } from '@/common/settings'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The hotel group's hotels near the member. */
    IndexNearHotelList?: NearbyHotel[]
  }
}

/** Locates the member and loads the hotel group's hotels nearby. */
export function nearHotels() {
  const page = usePage()
  const state = reactive({ nearHotelList: globalData.IndexNearHotelList ?? [], isLocating: false, hasLocated: false })
  let located: LocatedCity | undefined

  async function loadNearHotels() {
    Object.assign(state, { isLocating: true, hasLocated: false })
    const city = await locate()
    if (city) await getNearHotels(city)
    Object.assign(state, { isLocating: false, hasLocated: true })
  }

  async function locate(): Promise<LocatedCity | undefined> {
    let city: LocatedCity | undefined
    try {
      city = located = await getCurrentCity(productTypeConfig.hotel, { isHighAccuracy: false })
    }
    catch (error) {
      // The user denied the location permission, or there is no network.
      if (error == null || isPositionDenied(error)) return
    }
    // Only while this page shows: on another one the user may have begun a search.
    if (currentPage() === page) startHotelSearch()
    return city
  }

  async function getNearHotels({ CityId, point }: LocatedCity) {
    const reply = await ask(GetHotelsNearby, { DestCode: cityOf(CityId).Value, ClientLocation: point ? latLonOf(point) : '' })
    if (GetResultState(reply)) state.nearHotelList = globalData.IndexNearHotelList = reply!.HotelList ?? []
  }

  /** The hotel pages begin where the member is, with nothing else chosen. */
  function startHotelSearch() {
    const place = located ? placeAround(located) : hotelPlace({ city: cityOf(53, '北京') })
    changeHotelSearch({ ...place, IndexKey: noKeyword, Date: [], Stars: [], Price: [], Rank: 1 })
    changeSettings({ isInternationalHotel: false })
  }

  return { ...toRefs(state), loadNearHotels, startHotelSearch }
}
