import { type NewReply, query } from '../../endpoint'
import type { FilterId } from './list'

/** The filters and the order of one direction. "0" is any airport. */
export interface DirectionParams {
  /** 1: only direct flights. */
  specialFilterList: FilterId[]
  airlineCodeList: FilterId[]
  filterDepartAirportCode: FilterId
  filterArriveAirportCode: FilterId
  /** 2 morning, 3 afternoon, 4 evening */
  flightDepartTimeList: FilterId[]
  flightArriveTimeList: FilterId[]
  transferCityList: FilterId[]
  /** 1 cheap first, 2 short first, 3 and 4 by departure, 5 and 6 by arrival */
  rank: number
  isDirectFirst: boolean
}

export interface InternationalListParams {
  departCityId: number | null
  /** Empty for a whole city. */
  departAirportCode: string
  departAirportName: string
  arriveCityId: number | null
  arriveAirportCode: string
  arriveAirportName: string
  departDate: string
  returnDate: string
  /** 1 one way, 2 round trip */
  tripType: number
  goFilter: DirectionParams
  backFilter: DirectionParams
  sortPriority?: 'goFirst' | 'backFirst'
}

/** Airports and transfer cities have a `value`, the others an `id`. `select`: the search has applied it. */
export interface FilterOption {
  id?: FilterId
  value?: FilterId
  name: string
  select?: boolean
}

export type OptionList = 'specialFilterList' | 'airlineList' | 'departAirportList' | 'arriveAirportList'
  | 'departTimeList' | 'arriveTimeList' | 'transferCityList'
export type DirectionOptions = Partial<Record<OptionList, FilterOption[]>>

/** One direction of an offer. */
export interface Itinerary {
  airline: string
  airlineLogo?: string
  flightNoList?: string[]
  share?: boolean
  /** "HH:mm" */
  departTime: string
  departAirport?: string
  departTerminal?: string
  arriveTime: string
  arriveAirport?: string
  arriveTerminal?: string
  lastTime: string
  transferNum: number
  transferCitys?: string[]
  stopNum: number
  stopCitys?: string[]
  crossDays: number
  simpleArriveDate?: string
  searchFlightCodeList?: { index: number, searchFlightCode: string }[]
}

export interface InternationalOffer {
  /** With taxes. */
  minPrice: number
  departAirportCode: string
  arriveAirportCode: string
  goSegment: Itinerary
  backSegment?: Itinerary
}

export interface InternationalList {
  cacheKey: string
  departCityName: string
  departCityCode: string
  arriveCityName: string
  arriveCityCode: string
  minPrice?: number
  flightSearchList?: InternationalOffer[]
  goFlightFilter?: DirectionOptions
  backFlightFilter?: DirectionOptions
  /** No flight meets the conditions; the rows are others. */
  isAllNoFixedRecord?: boolean
}

export const GetNationalFlightList = query<
  InternationalListParams,
  NewReply<InternationalList | undefined>
>('buiness-middle', 'Middle/Flight/GetFlightList')
