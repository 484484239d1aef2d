import { type NewReply, query } from '../../endpoint'
import type { FilterValue, HotelFilters } from '../../hotel/types'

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

export const abroadHotelVicinity = query<
  { descCode: FilterValue },
  NewReply<{ hotBrands?: PlaceEntry[], airportAndStations?: PlaceEntry[], hotSpots?: PlaceEntry[] } | null>
>('hotel-abroad-front', 'hotel-region/vicinity', 'POST')
export const abroadHotelSearchPrompts = query<
  { destCode: FilterValue, key: string },
  NewReply<{ PromptList?: AbroadPrompt[] } | null>
>('hotel-abroad-front', 'SearchPrompts', 'POST')
export const abroadHotelGetHotelFilter = query<
  { DestCode: FilterValue },
  NewReply<HotelFilters>
>('hotel-abroad-front', 'GetHotelFilter', 'POST')
