import { type Envelope, type Filled, query } from '../../endpoint'
import type { Airports, DirectTrip, TransferInfo, TransferLeg } from './segments'

/** 0 stands for no restriction. */
export type FilterId = number | string

export interface FlightFilterParams {
  /** 1: only flights without a stop or a change. */
  SpecialFilters: FilterId[]
  AirlineCodeList: FilterId[]
  /** 2 morning, 3 afternoon, 4 evening */
  FlightDepartTimeList: FilterId[]
  FilterDepartAirportId: FilterId
  FilterArriveAirportId: FilterId
  FilterTransferCityIds?: FilterId[]
}

export interface FlightListParams extends Partial<FlightFilterParams> {
  DepartCityId?: number | string
  DepartAirportCode?: string
  DepartAirportName?: string
  ArriveCityId?: number | string
  ArriveAirportCode?: string
  ArriveAirportName?: string
  /** "YYYY-MM-DD" */
  DepartDate: string
  /** Also find connecting flights; only for a one-way trip. */
  IsNeedSearchTransfer?: boolean
  FlightSeatList?: number[]
  /** 0 early first, 1 late first, 2 dear first, 3 cheap first */
  Rank?: number
  /** On the way back: when the flight out lands. */
  ArriveTime?: string
  IsInternational?: boolean
  IsRecommendForHighQuality?: number
  RequestId?: number
  /** 1: asked by the order form, for another day. */
  PageType?: number
}

export interface FlightFilterEntry {
  Id: FilterId
  Name: string
  IsSelect: number
}

export type FlightFilterList
  = 'SpecialFilters' | 'AirlineList' | 'DepartAirportList' | 'ArriveAirportList' | 'DepartTimeList' | 'TransferCityList'
export type FlightFilter = Partial<Record<FlightFilterList, FlightFilterEntry[]>>

/** With the fields of its trip the detail page can show it at once. */
export interface ListedFlight extends Airports, Omit<TransferLeg, 'DepartCity' | 'ArriveCity'>, DirectTrip {
  FlightCode?: string
  Airline?: string
  AirlineCode?: string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  StopNum?: number
  TransitNum?: number
  AirlineNames?: string[]
  /** "大机型" for a big plane. */
  PlaneSize?: string
  Price: number
  /** The price in points, and the points that a booking earns. */
  BonusPointsUseAmount?: number
  BonusPointsAmount?: number
  SeatShowName?: string
  /** Of the flight that operates a shared one. */
  ShareFlightNo?: string
  IsRecommendOntime?: boolean
  RecommendTags?: string[]
}

export interface ListedTransfer extends Omit<TransferInfo, 'FlightInfoForTransferList'> {
  FlightInfoForTransferList: Filled<ListedFlight>
  FlightInfoKey: string
  PriceTotal: number
  SeatShowName?: string
  FlightCode?: string
  ShareFlightNo?: string
}

export interface FlightResponse {
  DepartCityName: string
  ArriveCityName: string
  DepartDate?: string
  DayOfWeek?: string
  IsInternational?: boolean
  /** Names this result in the calls that follow. */
  RedisKey: string
  FlightList?: ListedFlight[]
  FlightInfoForTransfer?: ListedTransfer[]
  FlightFilter?: FlightFilter
}

export const GetFlightListV2 = query<FlightListParams, Envelope & { FlightResponse?: FlightResponse }>('b2b', 'Flight/GetFlightListV2')
