import { endpoint, type NewReply } from '../endpoint'
import type { FilterValue, HotelFilters } from '../hotel/types'

const abroad = 'hotel-abroad-front'

export interface AbroadCity {
  Name: string
  NameEn: string
  /** Both "5_3187" */
  Value: FilterValue
  CityId: string
  countryNameZh: string
  countryNameEn: string
  Country?: string
}

/** Cities and their parts, at home and abroad; a part's `Name` is "上海，陆家嘴". */
export interface Destination extends Partial<AbroadCity> {
  Name: string
  Value: FilterValue
  CityId: string
  /** "城市" */
  TypeName: string
  Address?: string
  international: boolean
}

export interface RegionSearchParams {
  keyWord: string
  Type: number
  /** 0 both, 1 only at home, 2 only abroad */
  internationalFlag?: number
  CityOnly?: boolean
}

export interface PlaceEntry {
  name: string
  value: FilterValue
}

export interface AbroadPrompt {
  Text: string
  /** "酒店" */
  TypeDesc: string
  FilterValue: FilterValue
  Description?: string
  Alias?: string
}

export const abroadHotelHotCities = endpoint<{ LastModifyTime?: string | null }, NewReply<{
  LastModifyTime?: string
  groupedHotCity?: { firstENLetter: string, hotCityResList: AbroadCity[] }[]
  HotCityList?: AbroadCity[]
}>>(abroad, 'hotel-region/hot-cities', 'POST')
export const abroadHotelVicinity = endpoint<{ descCode: FilterValue }, NewReply<{ hotBrands?: PlaceEntry[], airportAndStations?: PlaceEntry[], hotSpots?: PlaceEntry[] }>>(abroad, 'hotel-region/vicinity', 'POST')
export const abroadHotelRegionSearch = endpoint<RegionSearchParams, NewReply<Destination[]>>(abroad, 'hotel-region/search', 'POST')
export const abroadHotelSearchPrompts = endpoint<{ destCode: FilterValue, key: string }, NewReply<{ PromptList?: AbroadPrompt[] }>>(abroad, 'SearchPrompts', 'POST')
export const abroadHotelGetHotelFilter = endpoint<{ DestCode: FilterValue }, NewReply<HotelFilters>>(abroad, 'GetHotelFilter', 'POST')
export const abroadHotelRoomPrice = endpoint(abroad, 'room-price', 'POST')
export const abroadHotelGetAvailHotelBooking = endpoint(abroad, 'order/GetAvailHotelBooking', 'POST')
