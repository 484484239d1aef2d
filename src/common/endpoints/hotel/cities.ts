import { type Envelope, type NewReply, query, type Untold, type UntoldReply } from '../../endpoint'
import type { FilterValue, GeoPoint } from '../../hotel/types'

export interface AbroadCity {
  Name: string
  NameEn: string
  /** Both "5_3126" */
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

export interface HotelCity extends HotelDestination {
  /** "A" to "Z" */
  NameFirst: string
  AMapGeo: GeoPoint
}

/** A city, or a part of one whose `Name` is "上海，陆家嘴". */
export interface HotelDestination {
  Name: string
  Value: FilterValue
  CityId: string
  /** The kind of `Value`. */
  Type?: number
  /** Only abroad. */
  Province?: string
  Country?: string
}

export interface HotelCitiesParams {
  CityOnly?: boolean
  /** 1 the whole list, 2 what `Key` finds */
  Type: number
  Key?: string
  IsInternational: boolean
  LastModifyTime?: string | null
}

export const SearchHotelDestinationList = query<
  HotelCitiesParams,
  Envelope & { LastModifyTime?: string, AllCityList?: HotelCity[], HotCityList?: HotelCity[], DestinationList?: HotelDestination[] }
>('b2b', 'Hotel/SearchHotelDestinationList')
export const abroadHotelHotCities = query<
  { LastModifyTime?: string | null },
  NewReply<{
    LastModifyTime?: string
    groupedHotCity?: { firstENLetter: string, hotCityResList?: AbroadCity[] }[]
    HotCityList?: AbroadCity[]
  }>
>('hotel-abroad-front', 'hotel-region/hot-cities', 'POST')
export const abroadHotelRegionSearch = query<
  RegionSearchParams,
  NewReply<Destination[] | undefined>
>('hotel-abroad-front', 'hotel-region/search', 'POST')

export const GetHotelCityInfos = query<Untold, UntoldReply>('hotel', 'api/hotel/info/GetHotelCityInfos')
