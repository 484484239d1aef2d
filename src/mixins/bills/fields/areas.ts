import { type AreasReply, GetCityList, GetDisAreaList, GetProvinceList } from '@/common/endpoints/cities/regions'
import { $request } from '@/common/request'
import type { RollerColumn } from '@/componentsV3/common/nv-roller/linkedColumns'

const asEntries = ({ List }: AreasReply) => (List ?? []).map(({ Id, Name }) => ({ value: Id, text: Name }))

export const provinceAndCity: RollerColumn[] = [
  { name: '省份', entries: () => $request({ apiName: GetProvinceList }).then(asEntries) },
  { name: '城市', entries: province => $request({ apiName: GetCityList, params: { Pid: province!.value } }).then(asEntries) },
]

/** A municipality's name shows once. */
export const areaName = (province = '', city = '') => province === city ? province : province + city

export const downToDistrict: RollerColumn[] = [
  ...provinceAndCity,
  { name: '区县', entries: (_, city) => $request({ apiName: GetDisAreaList, params: { Cid: city!.value } }).then(asEntries) },
]

/** Where a trip of a bill begins or ends. */
export interface BillCity {
  cityName: string
  /** Of a city abroad. */
  cityCode?: number
  isInternational?: true
  /** A place in the city, and its longitude and latitude: from the page that chooses places for one's own car. */
  locationName?: string
  location?: string
}
