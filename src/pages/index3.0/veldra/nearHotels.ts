import { reactive, toRefs } from 'vue'
import { currentPage, usePage } from '@/kit/page'
import { GetHotelsNearby, type NearbyHotel } from '@/common/endpoints/hotel/search'
import { globalData } from '@/common/globalData'
import { getCurrentCity, isPositionDenied, type LocatedCity } from '@/common/travel/position'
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
  /** Beijing, until the member is located. */
  let position: Pick<LocatedCity, 'Value' | 'Name'> & Partial<LocatedCity> = { Value: '5_53', Name: '北京' }

  async function loadNearHotels() {
    Object.assign(state, { isLocating: true, hasLocated: false })
    const city = await locate()
    if (city) await getNearHotels(city)
    Object.assign(state, { isLocating: false, hasLocated: true })
  }

  async function locate(): Promise<LocatedCity | undefined> {
    let city: LocatedCity | undefined
    try {
      city = position = await getCurrentCity(productTypeConfig.hotel, { isHighAccuracy: false })
    }
    catch (error) {
      // The user denied the location permission, or there is no network.
      if (error == null || isPositionDenied(error)) return
    }
    // Only while this page shows: on another one the user may have begun a search.
    if (currentPage() === page) startHotelSearch()
    return city
  }

  async function getNearHotels({ Value, locationInfo: { latitude, longitude } }: LocatedCity) {
    const reply = await ask(GetHotelsNearby, { DestCode: Value, ClientLocation: `${latitude},${longitude}` })
    if (GetResultState(reply)) state.nearHotelList = globalData.IndexNearHotelList = reply!.HotelList ?? []
  }

  /** The hotel pages begin where the member is, with nothing else chosen. */
  function startHotelSearch() {
    const { Value, Name, locationInfo } = position
    changeSettings((settings) => {
      settings.isInternationalHotel = false
      settings.HotelSearchData = {
        ...settings.HotelSearchData,
        DestId: Value,
        DestName: Name,
        CityId: Value,
        CityName: Name,
        Date: [],
        Stars: [],
        Price: [],
        IndexKey: { Id: '', Name: '' },
        Rank: 1,
        postion: locationInfo
          ? { Name: `13_${Name}`, Location: [locationInfo.latitude, locationInfo.longitude], CoordType: locationInfo.type }
          : {},
      }
    })
  }

  return { ...toRefs(state), loadNearHotels, startHotelSearch }
}
