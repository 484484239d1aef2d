import { type Envelope, query, untyped } from '../../endpoint'

/** Of an international flight only the key is named. */
export interface FlightRuleParams {
  MRQueryKey: string
  IsInternational?: boolean
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartDate?: string
  AirlineCode?: string
  ClassCode?: string
  SeatPrice?: number
  Luggage?: string
}

/** What changing or returning a ticket costs (`PriceDesc`) at which time (`Content`); without a time the airline decides. */
export interface FlightFee {
  Content: string
  PriceDesc: string
}

export interface FlightRules {
  RefundAndModifyStipulate: { RefundInfoList: FlightFee[], ChangeInfoList: FlightFee[], Tips?: string }
  BaggageAllowanceList?: { DescText?: string, SizeImgUrl?: string }[]
  /** Of the baggage, where there is no allowance list. */
  SpecialRules?: string[]
}

export const GetBaggageruleAndRefundModifyStipulate = query<
  FlightRuleParams,
  Envelope & FlightRules
>('b2b', 'Flight/GetBaggageruleAndRefundModifyStipulate')

export const GetRefundAndModifyStipulate = untyped('b2b', 'Flight/GetRefundAndModifyStipulate')
