import { type Envelope, type NewReply, type NoParams, query, type Untold, type UntoldReply } from '../../endpoint'

export interface RegionCity {
  cityId: number
  cityName: string
  international?: boolean
  address?: string
}

/** 1 Asia, 2 Europe, 3 Africa, 4 North America, 5 South America, 6 Oceania */
export type CitiesByContinent = Partial<Record<`list${1 | 2 | 3 | 4 | 5 | 6}`, RegionCity[]>>

export type AreasReply = Envelope & { List?: { Id: number, Name: string }[] }

export const GetProvinceList = query<NoParams, AreasReply>('b2b', 'Common/GetProvinceList')
export const GetCityList = query<{ Pid: number }, AreasReply>('b2b', 'Common/GetCityList')
export const GetDisAreaList = query<{ Cid: number }, AreasReply>('b2b', 'Common/GetDisAreaList')
export const getHotRegionCitiesApi = query<
  NoParams,
  NewReply<CitiesByContinent | null>
>('norvant-m-api', 'region/city/get-hot-region-cities-by-continent-for-international', 'GET')
export const searchRegionCitiesApi = query<
  { searchKey: string },
  NewReply<RegionCity[] | null>
>('norvant-m-api', 'region/city/get-region-cities-by-searchKey-for-all', 'GET')

export const GetDestinationList = query<Untold, UntoldReply>('b2b', 'Search/GetDestinationList')
export const SearchDestinationList = query<Untold, UntoldReply>('b2b', 'Search/SearchDestinationList')
