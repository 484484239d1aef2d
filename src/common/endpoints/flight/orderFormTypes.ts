import type { BonusPoints, DiySubject, FinanceCheckInfo, InsuranceFile, OfferedInsurance, TravelFields } from '../orderForm/types'
import type { IdentityInfo, PassengerRecord } from '../travellers/passengers'
import type { CabinServices, LegParams } from './cabins'
import type { FirstFormInfo } from './firstForm'
import type { Flight, InternationalTrip, TransferInfo, TransferLeg } from './segments'

/** `PayType` of services and insurances. */
export const addOnPayTypes = { free: 0, withTicket: 1, personal: 2 }
/** `FlightProductType` of a service whose terms the booker has to accept. */
export const travelGuarantee = 90

export interface RuleSummaries {
  MinTGRuleDes?: string
  BaggageRuleDes?: string
}

/** A flight with the cabin that is being booked. */
export interface OrderFlight extends Flight, RuleSummaries {
  OrgCity?: string
  DstCity?: string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  /** The terminals. */
  OrgJetquay?: string
  DstJetquay?: string
  HaveMeal?: boolean
  /** The next fields then tell who really flies it. */
  CodeShare?: boolean
  ShareNum?: string
  /** The same number, for the second generation's form. */
  ShareFlightNo?: string
  ShareAirline?: string
  ShareAirlineLogo?: string
  SharePlaneType?: string
  SeatCode?: string
  /** The cabin that the airline has given in place of the chosen one. */
  ChangedSeatCode?: string | null
  ChangedSeatName?: string | null
  MaxBookCount?: number
  SalsePrice?: number
  /** What the fees of change and refund are shares of. */
  SettlePrice?: number
  AirportTax?: number
  FuelTax?: number
  MRQueryKey?: string
  Luggage?: string
  /** The next four only the oldest form reads: the weekday, when the ticket is issued, the stops, what a traveller saves. */
  DepartTimeDesc?: string
  TicketTime?: string
  StopNum?: number
  CashBackPrice?: number
  /** Only on the legs of a round trip. */
  YouXiangServiceEntity?: CabinServices
}

export interface OrderTransfer extends TransferInfo {
  FlightInfoForTransferList?: (TransferLeg & { SeatShowName?: string })[]
  MatchKey?: string
  MaxBookCount?: number
  PriceTotal?: number
  AirportTaxTotal?: number
  FuelTaxTotal?: number
}

export interface FlightInsurance extends OfferedInsurance {
  /** Above 0 for a gift. */
  Worth?: number
  IsMustBuy?: boolean
  MustBuyMsg?: string
}

export type LastFlightTraveller = PassengerRecord & { IdentityList?: IdentityInfo[] }

export interface SubmitInfoParams {
  ExternalId?: string
  IsPrivilegeStaffs?: boolean
  IsTravelBussiness?: number
  DepartParams?: LegParams
}

export interface OftenUsedParams {
  DepartCityId?: string
  ArriveCityId?: string
  DepartAirportCode?: string
  ArriveAirportCode?: string
  DepartAirportName?: string
  ArriveAirportName?: string
  FlightNo?: string
  DepartDate?: string
  ArriveTime?: string
  IsInternational: boolean
  IsTravelBussiness?: number
}

export interface SubmitInfo extends RuleSummaries, FirstFormInfo {
  // One way, connecting or not.
  FlightInfo?: OrderFlight
  FlightInfoForTransfer?: OrderTransfer
  YouXiangServiceEntity?: CabinServices
  // Abroad. The prices are one traveller's, for the whole journey.
  ProductInfo?: { GoSeatNames?: string, BackSeatNames?: string, MaxBookCount?: number, SalsePrice?: number, TaxFee?: number }
  GoTripSegmentInfo?: InternationalTrip
  BackTripSegmentInfo?: InternationalTrip
  // There and back.
  DepartFlightInfo?: OrderFlight
  BackFlightInfo?: OrderFlight
  /** Off for each traveller; `Tips` tells of it. */
  CouponsAmount?: number
  Tips?: string
  // The often-used flight: the cabin that the service has chosen, or why there is none.
  FlightInfoKey?: string
  PolicyId?: string
  TipMessage?: string
  CommonlyUsedErrorMsg?: string

  ContactPhone?: string
  LastPassengerList?: LastFlightTraveller[]
  VerificationCondition?: { VerificationTips?: string, IdentityTypes?: number[] } | null
  InsuranceInfoList?: FlightInsurance[]
  InsuranceFiles?: InsuranceFile[]
  TicketNotices?: { ItemTitle: string, DetailURL?: string }[]
  IsCanUseCoupon?: boolean
  CanUseBonusPoint?: BonusPoints
  BonusPointsCalculationRate?: number
  CashbackAccountBalance?: number
  IsCanChangeTravel?: boolean
  IsCanSelfPay?: boolean
  IsNeedBookReason?: boolean
  IsDiyProject?: boolean
  SubjectList?: DiySubject[]
  FinanceCheckInfo?: FinanceCheckInfo | null
}

/** A round trip says all of this with each of its legs, and its coupon with the first. */
export interface LegOrder extends LegParams, Omit<TravelFields, 'ApprovalerInfos' | 'UsedCoupons'> {
  ContactPhone: string
  BookPassengerList: PassengerRecord[]
  ExternalBusinessOrderIds: string[]
  ConsumeReasonsId: number
  ProjectCentreId: number
  CostBelongInfo: { DepartmentId: number, CostProjectId: number }
  IsPrivilegeStaffs?: boolean
  CouponIds?: number[]
  UsedCoupons?: TravelFields['UsedCoupons']
}

export interface OrderTerms extends Pick<TravelFields, 'ApprovalerInfos'> {
  IsPrivilegeStaffs?: boolean
  IsSelfPaid?: boolean
  IsTravelBussiness?: number
}

export type OneWayOrder = LegOrder & OrderTerms & { DepartParams: LegParams, ContactName: string }
export type RoundTripOrder = OrderTerms & { DepartParams: LegOrder, BackParams: LegOrder }

export interface CreatedFlightOrder {
  OrderSerialNo?: string
  /** Nobody has to approve it. */
  IsBoss?: boolean
  AuditStatus?: number
  CanPay?: boolean
  /** Insurances that can still be added. */
  AdditionalProduct?: { IsCanAdditional?: boolean, InsuranceInfoList?: OfferedInsurance[] }
}
