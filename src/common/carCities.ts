import { keptCities } from './cityLists'
import { GetCarCityList } from './endpoints/car/places'
import { $request } from './request'

const cities = keptCities('CAR_CITY_LIST', async (LastModifyTime) => {
  const reply = await $request({ apiName: GetCarCityList, params: { LastModifyTime }, config: { notNeedAbort: true } })
  const { Data } = reply
  if (!Data) throw reply
  return { lastModifyTime: Data.LastModifyTime ?? null, allCityList: Data.CityGroupList }
})

export const loadCarCityList = cities.load
export const getCarCities = async () => (await cities.get()).allCityList
