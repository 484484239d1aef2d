import { keptCities } from '../cityLists'
import { abroadHotelHotCities, SearchHotelDestinationList } from '../endpoints/hotel/cities'
import { $request } from '../request'

const config = { notNeedAbort: true }

const atHome = keptCities('HOTEL_CITY_LIST', async (LastModifyTime) => {
  const params = { CityOnly: true, Type: 1, IsInternational: false, LastModifyTime }
  const reply = await $request({ apiName: SearchHotelDestinationList, params, config })
  return { lastModifyTime: reply.LastModifyTime ?? null, allCityList: reply.AllCityList ?? [], hotCityList: reply.HotCityList ?? [] }
})

const abroad = keptCities('INTERNATIONAL_HOTEL_CITY_LIST', async (LastModifyTime) => {
  const { data } = await $request({ apiName: abroadHotelHotCities, params: { LastModifyTime }, config })
  return { lastModifyTime: data.LastModifyTime ?? null, allCityList: data.groupedHotCity ?? [], hotCityList: data.HotCityList ?? [] }
})

export const loadHotelCityList = atHome.load
export const getHotelCities = atHome.get
/** Grouped by letter, unlike the domestic cities. */
export const loadInternationalHotelCityList = abroad.load
export const getInternationalHotelCities = abroad.get
