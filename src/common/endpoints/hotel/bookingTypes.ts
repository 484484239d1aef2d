// What the hotel order forms send and read.

import type {
  BonusPoints,
  CostCenterFields,
  DiySubject,
  FinanceCheckInfo,
  FinanceFields,
  GiftItem,
  TravelFields,
  UsedCoupon,
} from '../orderForm/types'
import type { FeeItem } from '../orders/costs'
import type { PassengerRecord } from '../travellers/passengers'
import type { InsureInfo, RateInfo, RoomFacts, RuleInfo, SearchTrack } from './rooms'

export interface Stay {
  HotelId?: string | number
  /** "YYYY-MM-DD" */
  ArrivalDate?: string
  DepartureDate?: string
}

export interface PolicyPriceInfo {
  PolicyId?: string
  UnitPrice?: number
}

/** Why the list has recommended the hotel. */
export type Recommendation = Pick<RateInfo, 'RecommendRuleId' | 'ScenarioValue'>

/** Of a room abroad. */
export interface Occupancy {
  AdultCount: number
  /** From 1. */
  RoomIndex: number
}

/** Of each room abroad, as the first generation says it. */
export interface Party {
  NumberOfAdults?: number
  ChildAges?: number[]
}

// ---- the booking information

export interface BookingInfoParams extends Stay, Recommendation, Party {
  IsTravelBussiness: number
  PolicyPriceInfo?: PolicyPriceInfo | null
  /** The service finds the rate: the one that the member usually takes. */
  IsUsuallyUsed?: boolean
  SupplierType?: number
  ExtendInfo?: string
  /** The travel application. */
  ExternalId: string
  IsPrivilegeStaffs?: boolean
  RoomOccupancyInfos?: Occupancy[]
}

/** A guest of the member's last stay. */
export type LastGuest = Pick<PassengerRecord, 'Id' | 'CustomerId' | 'Name'>

/** The codes of `DisplayControl`. */
export const displayControl = { latinNames: 1, email: 2, bedChoice: 3 }

export interface GiftPackage {
  ProductId: number
  ProductName: string
  ProductDesc?: string
  SalsePrice?: number
  IsSelected?: boolean
  GiftPackageDesc?: GiftItem[]
}

export interface SupplierCoupon {
  Name: string
  Amount: number
}

/** The rate that is booked. */
export interface RoomPrice extends Pick<RateInfo, 'PolicyId' | 'Person' | 'BreakTypeDesc' | 'IsInstantConfirmationDesc'> {
  RoomName?: string
  Name?: string
  WindowAndFloorPeoplesDesc?: string
  /** Its terms in single words, with blanks between them. */
  Desc?: string
  /** Fewest and most rooms of one order. */
  MinCount?: number
  MaxCount?: number
  IsCanUseSupplierCoupon?: boolean
}

export interface BookingInfo {
  HotelName?: string
  City?: { Id: number, Name: string }
  CityName?: string
  IsInternational?: boolean
  /** Nights. */
  CheckAmount?: number
  /** With `IsUsuallyUsed`; none when the hotel is full. */
  RoomPolicyInfo?: RateInfo & Pick<RoomFacts, 'BedType'> & { RoomName: string, Logo?: string }
  LastBookContactName?: string
  LastBookContactPhone?: string
  LastBookEmail?: string
  LastOrderCustomers?: LastGuest[]
  DisplayControl?: number[]
  InsuranceInfo?: { InsureInfos?: InsureInfo[] }
  HotelGiftPackageInfo?: GiftPackage
  /** The rate is only sold with a flight. */
  IsTieInSaleOfFlight?: boolean
  PackageOfPlaneNote?: string
  IsCanUseCoupon?: boolean
  Coupons?: SupplierCoupon[]
  /** The enterprise's own coupons reduce only what the enterprise pays. */
  IsEnterpriseCouponNonCheck?: boolean
  CanUseBonusPoint?: BonusPoints
  BonusPointCalculationRate?: number
  IsCanSelfPaid?: boolean
  IsCanChangeTravel?: boolean
  IsNeedBookReason?: boolean
  IsDiyProject?: boolean
  SubjectList?: DiySubject[]
  // The rest is read by the older forms only.
  RoomPriceList?: RoomPrice[]
  RuleInfos?: RuleInfo[]
  FinanceCheckInfo?: FinanceCheckInfo | null
  IsAsNewEnterprise?: boolean
  ExtraBonusPointsAmount?: number
  /** Is in the price already. */
  ServicePrice?: number | string
  /** The hotel has to know in whose name each room is registered. */
  IsNeedToSetCheckinCustomer?: boolean
  BookingNote?: string
  /** `Desc` is markup. */
  CheckInDesList?: { Name: string, Desc: string }[]
  ServiceTermsUrl?: { Name: string, URL: string }[]
  NeedTravelForm?: number
  DepartmentInfoList?: { DepartmentId: number, DepartmentName: string }[]
  /** Comes on top of the price: with model 2 for each room and night, else once. */
  ServicePriceModel?: { ServiceModel?: number, ServicePrice?: number }
  ServicePhone?: string
  IsSupportApplyInvoice?: boolean
}

export interface UpgradeRoom {
  PolicyId: string
  SalesPrice: number
  RoomName: string
  ImageSrc?: string
  UpRoomTags?: string[]
}

// ---- availability

export interface AvailabilityParams extends Stay, Party {
  PolicyId?: string
  CtripHotelRatePlanCandidate?: string
  Quantity: number
  SupplierType?: number
  GetTimes?: number
  UsedCoupons?: UsedCoupon[]
  Occupants?: Occupancy[]
  StandardAmount?: number | string
  IsPrivilegeStaffs?: boolean
  IsTravelBussiness?: number
  LateArrivalTime?: string
  BedGroupId?: number
  /** The same, as the service for hotels abroad spells it. */
  BeGroupId?: number
}

export interface BedOption {
  Id: number
  Name: string
  IsSelect?: boolean
}

export interface ArrivalTime {
  Time: string
  Desc: string
  IsSelect?: boolean
}

/** The kinds of entry in a `FeeList`. */
export const PriceDetailType = { total: 10, room: 20, pack: 40, additional: 80 }
/** `PayNode` of a rate that a credit card has to guarantee. */
export const cardGuarantee = 3
/** The guest pays at the hotel, with such a guarantee or without. */
export const isPaidThere = (payNode?: number) => [2, cardGuarantee].includes(Number(payNode))

export interface Availability {
  /** The most rooms of one order. */
  MaxCount: number
  RemainingRoomCount: number
  /** Of a room and a night; abroad it is `Inclusive`. */
  SalesPrice?: number | string
  Inclusive?: number
  /** Abroad. `Value` has its currency sign. */
  FeeList?: FeeItem[]
  PayNode?: number
  SpecialOptionList?: BedOption[]
  LastArrivalDateTimeList?: ArrivalTime[]
  ExpectedStoreDesc?: string
  CashbackAccountBalance?: number
  VerificationCondition?: object | null
  /** The terms of the booking: each a heading and its explanation. */
  ChangeRule?: string
  ChangeRuleDesc?: string
  InstantConfirmationDec?: string
  InstantConfirmationPolicyDec?: string
  PayTypeDec?: string
  PayTypePolicyDec?: string
}

// ---- the order

export interface OrderResident {
  RoomIndex: number
  ResidentId: number
  ResidentName: string
  CustomerId?: string
  /** The room is registered under this guest's name. */
  IsCheckInCustomer?: boolean
  OverReason?: string
  NeedTravelForm?: number
  NumberOfAdults?: number
  ProcessInstanceId?: string
}

export interface FlightInfo {
  FlightNo: string
  TicketNo: string
  DepCity: string
  ArrCity: string
  DepDate: string
}

export interface HotelOrderRequest extends Partial<TravelFields>, CostCenterFields, FinanceFields, Recommendation, Party {
  HotelId?: string | number
  PolicyPriceInfo: PolicyPriceInfo
  SupplierType?: number
  CheckInDate?: string
  CheckOutDate?: string
  RoomCount: number
  ResidentInfos: OrderResident[]
  ContactsInfo: { Name?: string, PhoneNum?: string, Email?: string }
  /** Ids of bed wishes. */
  SpecialOptions: number[]
  LateArrivalTime: string
  IsTravelBussiness: number
  ResonId?: number
  Reson?: string
  /** Ids of travel applications. */
  ExternalBusinessOrderIds?: string[]
  IsSelfPaid?: boolean
  ExcessAmount?: number
  HotelCouponId?: number
  HotelGiftPackageId?: number
  FlightInfo?: FlightInfo
  IsPrivilegeStaffs?: boolean
  SearchTrack?: SearchTrack | null
  IsFreeCancelReplace?: boolean
  ReqTraceId?: string
  // The rest is sent by the first generation only.
  RoomResidentNames?: string[]
  Remark?: string
  OtherCostDepartments?: string
  BookingReason?: string
  TravelChangeReason?: string
  TravelBusinessCertifyList?: string[]
  ApplyInvoiceInfo?: { InvoiceTitleId: string, InvoiceTitle: string, InvoiceTaxNum: string, Mobile: string }
}
