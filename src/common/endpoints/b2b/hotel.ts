import { endpoint, type Envelope } from '../../endpoint'
import type { FilterValue, GeoPoint, HotelFilters, HotelRow, HotelSearchParams, HotelSearchResult } from '../../hotel/types'

export type * from '../../hotel/types'

export interface HotelCity {
  Name: string
  /** "5_321" */
  Value: FilterValue
  CityId: string
  /** "A" to "Z" */
  NameFirst: string
  AMapGeo: GeoPoint
}

export interface HotelCitiesParams {
  CityOnly: boolean
  /** 1 the whole list */
  Type: number
  IsInternational: boolean
  LastModifyTime?: string | null
}

export interface HotelFiltersParams {
  DestCode: FilterValue
  /** Codes of the groups that the caller reads. */
  DataType: number[]
  from?: string
  FilterList?: FilterValue[]
  /** The chosen travel application. */
  ExternalId?: string
  /** "latitude,longitude" */
  ClientLocation?: string
  CoordType?: string
  /** 1 business, 0 private; the request layer adds it. */
  IsTravelBussiness?: number
}

export interface PromptsParams {
  DestCode: FilterValue
  Key: string
  /** The first day of the stay, unlike in a search. */
  DepartureDate: string
  ArrivalDate: string
}

/** What somebody may mean who types a few letters. */
export interface HotelPrompt {
  /** 1 hotel, 2 landmark or station, 3 business area, 4 district, 5 city, 6 brand, 11 free keyword */
  Type: number
  Text: string
  FilterValue: FilterValue
  Description?: string
  /** A former name. */
  Alias?: string
  Logo?: string
  IsUsuallyUsed?: boolean
}

export type NearbyHotel = Pick<HotelRow, 'HotelId' | 'HotelName' | 'ImageSrc' | 'District' | 'Business'>

export const hotelEndpoints = {
  SearchHotelDestinationList: endpoint<HotelCitiesParams, Envelope & { LastModifyTime?: string, AllCityList?: HotelCity[], HotCityList?: HotelCity[] }>('b2b', 'Hotel/SearchHotelDestinationList'),
  SearchPrompts: endpoint<PromptsParams, Envelope & { AnalyzeWords?: string[], PromptList?: HotelPrompt[] }>('b2b', 'Hotel/SearchPrompts'),
  GetHotelsNearby: endpoint<{ ClientLocation: string, DestCode?: FilterValue }, Envelope & { HotelList?: NearbyHotel[] }>('b2b', 'Hotel/GetHotelsNearby'),
  GetDestinationList: endpoint('b2b', 'Search/GetDestinationList'),
  SearchDestinationList: endpoint('b2b', 'Search/SearchDestinationList'),
  ScatteredGetHotelFilter: endpoint<HotelFiltersParams, Envelope & HotelFilters>('b2b', 'Hotel/GetHotelFilter'),
  HotelSearch: endpoint<HotelSearchParams, Envelope & HotelSearchResult>('b2b', 'Hotel/Search'),
}
