import { type Envelope, type NewReply, query, type Reply } from '../../endpoint'
import type { FilterValue, HotelFilters, HotelRow, HotelSearchParams, HotelSearchResult } from '../../hotel/types'

// The local service takes only endpoints from the app, so it gets these types here.
export type * from '../../hotel/types'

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

/** A suggestion for a typed keyword. */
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

/** Ways to share what a cheaper room saves; the traveller picks some. */
export interface SavingBonusRuleInfo {
  Remark?: string
  Rules?: { Id: FilterValue, Rule: string, Example: string, IsSelected?: boolean }[]
}

export interface BusinessDistrict {
  businessDistrictCode: FilterValue
  businessDistrictName: string
}

/** A hotel that the member may be looking for, and where others stay. */
export interface CityRecommendation {
  hotelId?: number
  hotelName?: string
  businessDistrictList?: BusinessDistrict[]
}

export const HotelSearch = query<HotelSearchParams, Envelope & HotelSearchResult>('b2b', 'Hotel/Search')
export const SearchPrompts = query<
  PromptsParams,
  Envelope & { AnalyzeWords?: string[], PromptList?: HotelPrompt[] }
>('b2b', 'Hotel/SearchPrompts')
export const GetHotelsNearby = query<
  { ClientLocation: string, DestCode?: FilterValue },
  Envelope & { HotelList?: NearbyHotel[] }
>('b2b', 'Hotel/GetHotelsNearby')
export const ScatteredGetHotelFilter = query<HotelFiltersParams, Envelope & HotelFilters>('b2b', 'Hotel/GetHotelFilter')
export const RecommendDataCity = query<
  { cityCode: FilterValue, isInternational: number },
  NewReply<CityRecommendation | null>
>('hotel-front-api', 'hotel-home/recommend-data-city', 'POST')
export const GetTravelStandardRewardRule = query<
  { DestCode: string },
  Reply<SavingBonusRuleInfo | null>
>('b2b', 'Hotel/GetTravelStandardRewardRule', 'POST')
