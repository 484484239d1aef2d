import { type Envelope, orderCommand, query } from '../../endpoint'
import type { ApprovalerInfos } from '../approval/flow'
import type { Reason } from '../orderForm/types'
import type { ApprovalFlags, ChangeOutcome, ChangeTerms } from '../orders/changes'
import type { Airports } from './segments'

/** `OperationTypeEnum` */
export const operations = { change: 0, refund: 1 }
/** The `CostType` of what the airline keeps. */
export const airlineFee = 31

/** As text when it has travelled in an address. */
export type PassengerId = number | string

export interface TicketHolder {
  PassengerId: PassengerId
  Name: string
  IdentityNo?: string
  IsOperationable: boolean
  /** Why not: in a word, and in full. */
  Status?: string
  DialogMsg?: string
}

export interface ReasonType {
  Code: string
  Description: string
  /** Choosing it has to be confirmed, under `Msg`. */
  IsConfirm?: boolean
  Msg?: string
  /** Submitting the change has to be confirmed, under `RefundTips`. */
  IsPoP?: boolean
  RefundTips?: string
  IsNeedUploadProof?: boolean
}

/** The `Code`, sent as text, of the type for which an enterprise may want the reason itself. */
export const voluntary = { change: 1, refund: 0 }

/** `textarea` is the reason in the user's own words. */
export type PickedReason = Reason & { textarea?: string }

export interface Carrier {
  Airline?: string
  AirlineLogo?: string
  FlightNo: string
  PlaneType?: string
  ShareAirline?: string
  ShareAirlineLogo?: string
  ShareFlightNo?: string
}

export interface OriginalFlight extends Carrier {
  DepartureDate: string
  ArriveDate: string
  /** "HH:mm" */
  DepartureTime: string
  ArriveTime: string
  WeekDay: string
  DepartureCity: string
  ArrivalCity: string
  DepartAirportName?: string
  ArriveAirportName?: string
  DepartTerminal?: string
  ArriveTerminal?: string
  IsHaveMeal?: boolean
}

export interface PassengersAndReasons {
  PassengerList?: TicketHolder[]
  HelpPhoneNum?: string
  OriginalFlightInfos?: OriginalFlight
  ChangeChargeFeeInfo?: { Conditon: string, PriceDesc: string }[]
  Reasons?: ReasonType[]
  IsMandatoryReason?: number | boolean
  ChangeAndRefundReasons?: Reason[]
}

export const GetPassengersAndReasons = query<
  { OperationTypeEnum: number, OrderSerialNo: string, PassengerIds: PassengerId[] },
  Envelope & PassengersAndReasons
>('b2b', 'Flight/GetOrderInfosForChangeAndRefund')

export interface ChangedPassenger {
  PassengerId: PassengerId
  Name: string
  IdentityNo?: string
}

export const FlightPassengersModify = orderCommand<
  { SerialNo: string, PassengerList: ChangedPassenger[] },
  Envelope & Pick<ChangeOutcome, 'IsBoss' | 'CanPay'> & { MofifyResponse?: { AuditStatus?: number } }
>('b2b', 'Flight/FlightPassengersModify')

export interface ChangeListParams {
  OrderSerialNo: string
  DepartDate: string
  PassengerIds: PassengerId[]
  ChangeReasonCode: string | number
  /** The reason, or the name of its type where none was asked for. */
  ChangeReason: PickedReason | string
  /** 0 early first, 1 late first, 2 dear first, 3 cheap first */
  Rank: number
  FlightNo: string
}

export interface ChangeCabin {
  FlightNo: string
  SeatCode: string
  SeatName: string
  PolicyId: string
  MRQueryKey: string
  /** The fee and the difference in fare, for one passenger. */
  SalePrice: number
  SeatNum?: number
  IsShowSeatsNum?: boolean
}

/** The `DisplayType` of a flight whose cabins have to be asked for. */
export const cabinsOnDemand = 1

export interface ChangeFlight extends Airports {
  FlightNo: string
  AirlineAbbreviation: string
  AirlineLogo?: string
  DepartTime: string
  ArriveTime: string
  IsMainDepart?: boolean
  IsMainArrive?: boolean
  days?: number
  ArriveDateStr?: string
  StopNum?: number
  IsShare?: boolean
  PlaneType?: string
  HaveMeal?: boolean
  DisplayType?: number
  Price?: number
  SeatShowName?: string
  SeatItems?: ChangeCabin[]
}

export const GetChangeFlightList = query<
  ChangeListParams,
  Envelope & { FlightResponse?: { FlightList?: ChangeFlight[], DepartCityName?: string, ArriveCityName?: string, RedisKey: string } }
>('b2b', 'Flight/GetChangeFlightList')

export const GetChangeFlightDetail = query<
  ChangeListParams,
  Envelope & { FlightResponse?: { FlightDetail?: { SeatItems?: ChangeCabin[] } } }
>('b2b', 'Flight/GetChangeFlightDetail')

export interface ChangeOfferKey {
  FlightInfoKey: string
  FlightNo: string
  SeatCode: string
  PolicyId: string
}

export const CheckFlightStandard = query<ChangeOfferKey, Envelope & ApprovalFlags>('b2b', 'Flight/CheckFlightStandard')

export interface NewFlight extends Carrier, Airports {
  DepartTime: string
  ArriveTime: string
  /** The weekday. */
  DepartTimeDesc?: string
  OrgCity: string
  DstCity: string
  LastTime?: string
  HaveMeal?: boolean
  /** The cabin that the airline gives in place of the chosen one. */
  ChangedSeatCode?: string
  ChangedSeatName?: string
}

export interface ChangingPassenger {
  Id: PassengerId
  CustomerId?: string
  Name: string
  IdentityTypeName?: string
  IdentityNo?: string
  IsOver?: boolean
}

export interface ChangePreview extends ChangeTerms {
  FlightInfo: NewFlight
  /** Both for one passenger. */
  ChangeFeeInfo?: { CostPrice?: number }
  ChangePriceInfo?: { CostPrice?: number }
  PassengerList?: ChangingPassenger[]
  FlightChangePriceDetail?: { TotalPrice?: number, Detail?: { CostType: number, CostName: string, CostPriceDesc: string }[] }
  BreakRuleReasonInfos?: Reason[]
}

export const GetFlightOrderChange = query<
  ChangeOfferKey & { OrderSerialNo: string, PassengerList: PassengerId[] },
  Envelope & ChangePreview
>('b2b', 'Flight/GetFlightOrderChange')

export interface FlightChange extends ChangeOfferKey {
  OrderSerialNo: string
  ResonId: string | number
  Reson: string
  OtherReson: string
  OtherCostDepartments: string
  ChangeReasonCode: string | number
  ChangeReason?: string
  ChangePassengerList: (ChangingPassenger & { ChangePassengerId: PassengerId, OverReason: string })[]
  IsSelfPaid: boolean
  ApprovalerInfos?: ApprovalerInfos
}

export const ChangeFlightOrder = orderCommand<FlightChange, Envelope & ChangeOutcome>('b2b', 'Flight/ChangeFlightOrder')

export interface RefundItem {
  ItemDesc: string
  UnitPrice: number
  UnitNameDesc: string
  Quantity: number
  CostType: number
}

export interface RefundEstimate {
  AmountOfRefundable: number
  PurchaseCosts?: { Summary: string, AllCostsAmount: number, CostsList?: RefundItem[] }
  ChargeFees?: { Summary: string, AllFeesAmount: number, FeesList?: RefundItem[] }
}

export const GetRefundTicketCostInfo = query<
  { OrderSerialNo: string, PassengerIds: PassengerId[], RefundReasonCode: string },
  Envelope & RefundEstimate
>('b2b', 'Flight/GetRefundTicketCostInfo')

/** A refusal may name a phone number after its text and a "|". */
export const ApplyFlightOrderRefund = orderCommand<
  { OrderSerialNo: string, PassengerList: PassengerId[], RefundReasonCode: string, RefundReason: string, ProveFileUrl?: string },
  Envelope
>('b2b', 'Flight/ApplyFlightOrderRefund')
