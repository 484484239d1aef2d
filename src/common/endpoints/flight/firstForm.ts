import { type Envelope, orderCommand, query } from '../../endpoint'
import type { ChargedCenter } from '../bills/create'
import type { CostCenterFields, FinanceFields, OrderCostCenter } from '../orderForm/types'
import type { PassengerRecord } from '../travellers/passengers'
import type { FlightSeatListParams, LegParams } from './cabins'
import type { CreatedFlightOrder, OrderFlight, SubmitInfo } from './orderFormTypes'

// What only the first generation's order forms read and send.

/** `ServiceModel`: 0 no fee, 2 for each traveller and segment, any other once. */
export interface ServiceFee {
  ServiceModel?: number
  ServicePrice?: number
}
export const perSegment = 2

export interface FirstFormInfo {
  ServicePriceModel?: ServiceFee
  BackServicePriceModel?: ServiceFee
  NeedTravelForm?: number
  HasProject?: boolean
  DepartmentInfoList?: { DepartmentId: number, DepartmentName: string }[]
  CostCenterInfo?: ChargedCenter | null
  ServiceNotices?: { ItemTitle?: string, Contents?: string }[]
}

interface FirstOrderTerms {
  IsTravelBussiness: number
  ContactPhone: string
  BookPassengerList: (PassengerRecord & { OverReason?: string })[]
  InsuranceIds: number[]
  /** Why the cabin is over the standard, when that was asked before the form. */
  ResonId?: number
  Reson?: string
  OtherCostDepartments: string
  BookingReason: string
  /** The reason for the trip. */
  OtherReson: string
  TravelBusinessCertifyList: string[]
  ExternalBusinessOrderIds: string[]
  TravelChangeReason: string
}

/** One way is one of these; a round trip says all of it with each of its legs. */
export interface FirstLegOrder extends Omit<LegParams, 'InsuranceIds'>, FirstOrderTerms, FinanceFields {
  ContactName: string
  OtherContactPhone: string
  DepartmentId: number
  /** A finance form sends empty texts for what is not chosen. */
  CostCenter?: { CostCenterId: number | '', CostCenterType: number | '', CostCenterName: string } | null
  CostCenterList?: CostCenterFields['CostCenterList']
  SubjectName?: string
  IsCustomerPaid: boolean
  CouponIds?: number[]
}
export interface FirstRoundTripOrder {
  DepartParams: FirstLegOrder
  BackParams: FirstLegOrder
}

export interface FirstOrderAbroad extends FirstOrderTerms, Pick<LegParams, 'FlightCode' | 'PolicyId'> {
  CostCenter: Partial<OrderCostCenter>
}

export interface FirstInfoAbroad extends SubmitInfo {
  /** Its fare and its tax are those of the whole ticket. */
  FlightInfo?: OrderFlight & { TaxPrice?: number }
  ContacterInfo?: { Phone?: string }
}

export const GetFlightOrderSubmit = query<
  FlightSeatListParams & Pick<LegParams, 'PolicyId'> & { ExternalId: string },
  Envelope & FirstInfoAbroad
>('b2b', 'InternationalFlightResource/GetFlightOrderSubmit')
export const CreateInternationalFlightOrder = orderCommand<
  FirstOrderAbroad,
  Envelope & CreatedFlightOrder
>('b2b', 'InternationalFlightResource/CreateFlightOrder')
