import dayjs from 'dayjs'
import { $dataManager } from './dataManager'
import { type CarCityGroup, carGuideEndpoints } from './endpoints/carGuide'
import { $request } from './request'

interface StoredCities {
  lastModifyTime: string | null
  allCityList: CarCityGroup[]
}

const stored = () => $dataManager.getDBData<StoredCities>('globalData', 'CAR_CITY_LIST')

/** Asks for the car service's cities, and keeps them on the phone when they are newer than those there. */
export async function loadCarCityList() {
  const lastModifyTime = (await stored())?.lastModifyTime ?? null
  const reply = await $request({ apiName: carGuideEndpoints.GetCarCityList, params: { LastModifyTime: lastModifyTime }, config: { notNeedAbort: true } })
  const { Data } = reply
  if (!Data) throw reply
  if (!lastModifyTime || dayjs(Data.LastModifyTime).isAfter(lastModifyTime)) {
    const cities: StoredCities = { lastModifyTime: Data.LastModifyTime ?? null, allCityList: Data.CityGroupList }
    await $dataManager.setDBData('globalData', 'CAR_CITY_LIST', cities)
  }
  return { ...reply, Data }
}

/** Those on the phone; the first time the service's. */
export async function getCarCities(): Promise<CarCityGroup[]> {
  const { allCityList = [] } = await stored() ?? {}
  return allCityList.length ? allCityList : (await loadCarCityList()).Data.CityGroupList
}
