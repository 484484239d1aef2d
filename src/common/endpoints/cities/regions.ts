import { untyped } from '../../endpoint'

export const GetProvinceList = untyped('b2b', 'Common/GetProvinceList')
export const GetCityList = untyped('b2b', 'Common/GetCityList')
export const GetDisAreaList = untyped('b2b', 'Common/GetDisAreaList')
export const getHotRegionCitiesApi = untyped('norvant-m-api', 'region/city/get-hot-region-cities-by-continent-for-international', 'GET')
export const searchRegionCitiesApi = untyped('norvant-m-api', 'region/city/get-region-cities-by-searchKey-for-all', 'GET')
export const GetDestinationList = untyped('b2b', 'Search/GetDestinationList')
export const SearchDestinationList = untyped('b2b', 'Search/SearchDestinationList')
