import { command, type Envelope, type NewReply, type NoParams, query } from '../../endpoint'

/** A hotel, flight, train or destination of a car that the member books often, filed under a city. */
export interface FrequentlyUsedItem {
  /** Names the entry; one that is only recent has none. */
  id?: number
  productType: number
  productName?: string
  /** A hotel's id, a flight's or train's number. */
  mainKey?: string | number
  logoUrl?: string
  /** An airline's code, or the kind of a car's destination: 1 home, 2 company, 3 station, 4 airport, 99 a name of the member's */
  productCode?: string | number
  departureCity?: string
  departureCityName?: string
  arrivalCity?: string
  arrivalCityName?: string
  /** The time of day, despite the name. */
  departureDate?: string
  arrivalDate?: string
  departureInfo?: string
  arrivalInfo?: string
  departureCode?: string
  arrivalCode?: string
  requiredTime?: string
  remark?: string
  lat?: string
  lng?: string
  extendInfo?: string
}

export interface FrequentlyUsedLists {
  frequentlyUsed?: FrequentlyUsedItem[]
  frequentlyBook?: FrequentlyUsedItem[]
  frequentlySaw?: FrequentlyUsedItem[]
}

export interface FrequentlyUsedParams {
  productType: number
  /** The city's number: "321" */
  arrivalCity?: string
  /** 1 business, 0 private */
  isWork?: number
  useCarScene?: number | string
  departureCity?: string
  departureCode?: string
  arrivalCode?: string
}

export interface FrequentlyUsedCity {
  cityId: number
  cityName: string
  cityCode: string
}

export const frequentlyUsedBusinessIndexApi = query<
  FrequentlyUsedParams,
  NewReply<FrequentlyUsedLists | null>
>('norvant-m-api', 'frequently/used/business/index', 'POST')
export const frequentlyUsedIndexApi = query<
  NoParams,
  NewReply<FrequentlyUsedItem[] | null>
>('norvant-m-api', 'frequently/used/index', 'POST')
export const frequentlyUsedCityListApi = query<
  { productType?: number },
  NewReply<FrequentlyUsedCity[] | null>
>('norvant-m-api', 'frequently/used/city/list', 'POST')
export const frequentlyUsedBusinessListApi = query<
  { productType: number, cityId: number, cityCode: string },
  NewReply<FrequentlyUsedLists | null>
>('norvant-m-api', 'frequently/used/business/list', 'POST')
export const frequentlyUsedBusinessDeleteApi = command<
  { productType: number, mainId: number },
  Envelope
>('norvant-m-api', 'frequently/used/business/delete', 'POST')
export const frequentlyUsedBusinessAddApi = command<FrequentlyUsedItem, Envelope>('norvant-m-api', 'frequently/used/business/add', 'POST')
export const frequentlyUsedBusinessEditApi = command<
  Partial<FrequentlyUsedItem> & { productType: number, mainId: number },
  Envelope
>('norvant-m-api', 'frequently/used/business/edit', 'POST')
export const frequentlyUsedBusinessSearchApi = query<
  FrequentlyUsedParams,
  NewReply<FrequentlyUsedLists | null>
>('norvant-m-api', 'frequently/used/business/search', 'POST')
