import { type NewReply, query, type Untold, type UntoldReply } from '../../endpoint'
import type { InternationalRules } from './rules'
import type { InternationalTrip } from './segments'

/** Names an offer of a search result. */
export interface JourneyParams {
  /** 1 one way, 2 round trip */
  TripType: number
  /** The flights out, then those back. */
  FlightNoList: { SegmentIndex: number, FlightNo: string }[]
  DepartCityCode: string
  ArriveCityCode: string
  DepartAirportCode: string
  ArriveAirportCode: string
  DepartDate: string
  ReturnDate?: string
  IsInternational: boolean
  RedisKey: string
}

/** Of the whole journey, with taxes. */
export interface InternationalPrice {
  PolicyId: string
  SalePrice: number
  /** For each flight: "Y" economy, "S" premium economy, "C" business, "F" first. */
  CabinClassList?: string[]
  MinTGRuleDes?: string
  BaggageRuleDes?: string
}

export const GetNationalSegmentsInfos = query<
  JourneyParams,
  NewReply<{ GoTripSegmentInfo?: InternationalTrip, BackTripSegmentInfo?: InternationalTrip } | undefined>
>('flight-supplier', 'Business/GetNationalSegmentsInfos')
export const GetNationalFlightSeatList = query<
  JourneyParams,
  NewReply<{ CabinClassDescList?: string[], FlightPriceDetailList?: InternationalPrice[] } | undefined>
>('flight-supplier', 'Business/GetNationalFlightSeatList')
export const GetNationalTicketDetails = query<
  { PolicyId: string, MRQueryKey: string },
  NewReply<InternationalRules | undefined>
>('flight-supplier', 'Business/GetNationalTicketDetails')

export const ValidateFlightSeat = query<Untold, UntoldReply>('b2b', 'InternationalFlightResource/ValidateFlightSeat')
