import type {
  BonusPoints,
  BrokenRule,
  CheckedTraveller,
  DiySubject,
  FinanceCheckInfo,
  GiftItem,
  InsuranceFile,
  NamedTraveller,
  Reason,
  TravelFields,
  UsedCoupon,
} from '../orderForm/types'
import type { IdentityInfo, PassengerRecord } from '../travellers/passengers'
import type { FirstFormInfo } from './firstForm'
import type { GrabPackage, TrainNoInfo, TransferTickets } from './tickets'

/** A class of seats on one train. An often used train is asked for without the seat. */
export interface TrainRequest {
  DepCode?: string
  ArrCode?: string
  DepDate?: string
  TrainId?: string | number
  SeatCode?: string
  SeatName?: string
  TicketModel?: number
  RepairOrderSerialNo?: string
}

export interface Booker {
  IsTravelBussiness?: number
  Is12306Account?: boolean
  IsChangeRebuy?: boolean | number | number
  IsPrivilegeStaffs?: boolean | null
}

export type DirectRequest = TrainRequest & Booker & { IsGrabOrder?: boolean, ExternalId?: string }
export type TransferRequest = Booker & { TrainTransferList: TrainRequest[], TicketModel?: number }

/** One place in a row of seats. With the `value` 0 it only names a window or the aisle. */
export interface SeatCell {
  key: string
  value: number
}

export interface TrainConfirmInfo {
  TrainConfirmTitle?: string
  /** On the standing ticket, then on the confirm stage. */
  TrainConfirmInfoList?: { ConfirmStage: number, Tips: string }[]
}

export interface SeatOffer {
  SeatInfoList?: SeatCell[] | null
  TrainConfirmInfo?: TrainConfirmInfo | null
}

/** It does not name its stations' codes. */
export interface OrderTrain extends Pick<TrainNoInfo, 'TrainNo' | 'LastTime' | `${'Depart' | 'Arrive'}${'Time' | 'Date'}`>, SeatOffer {
  DepStation: string
  ArrStation: string
  DepCity?: string
  ArrCity?: string
  DepStationQuanPin: string
  ArrStationQuanPin: string
  /** The seat's name. */
  SeatMsg: string
  SeatCode: string
  SalesPrice: number
  MaxBookCount: number
  TicketsLeft: number
  IsSleeper?: boolean
}

/** `InsuranceShowType` of an insurance that starts ticked, and of one that stays so. */
export const insuranceShowTypes = { preselected: 3, compulsory: 4 }

export interface TrainInsurance {
  InsuranceId: number
  InsuranceName: string
  /** What kind of cover it is. */
  ClassName?: string
  SalsePrice: number
  /** 0: it is free. */
  PayType?: number
  IsSelfPay?: boolean
  InsuranceShowType?: number
  RightsInfoList?: string[]
  /** Markup. */
  Description?: string
  InsuranceFiles?: InsuranceFile[]
}

export interface TopspeedTicket {
  ProductId: number
  ProductName: string
  ProductDesc?: string
  TopspeedTicketDesc?: GiftItem[]
  SalsePrice: number
  IsSelfPay?: boolean
  IsSelected?: boolean
  /** Despite its name, true leaves no way to decline it. */
  IsCanCancelSelected?: boolean
}

/** What the ticket mode costs for each ticket. */
export interface ModeCharge {
  Name: string
  Price: number
  IsSelfPay?: boolean
}

export type LastTrainTraveller = PassengerRecord & { IdentityList?: IdentityInfo[] }

/** `BookingProcessType`: the order is paid before its seats are held, or after. */
export const bookingProcess = { payFirst: 1, holdFirst: 2 }

export interface TrainBookingInfo extends SeatOffer, FirstFormInfo {
  TrainInfo?: OrderTrain
  /** The legs of a transfer, each with its own offer of seats. */
  TrainInfoList?: OrderTrain[]
  TransferTrainTicket?: TransferTickets
  /** The order's first leg, when this booking supplies its second. */
  FirstTripTrainInfo?: { DepCityName?: string }
  /** The often used train is sold out. */
  CommonlyUsedErrorMsg?: string
  BookingProcessType?: number
  /** What a berth is charged at. */
  PriceTips?: string
  IncrementInfos?: GrabPackage[]
  GradDeadlines?: { GradDeadline: number, Format: string }[]
  InsuranceInfoList?: TrainInsurance[]
  TopspeedTicketInfo?: TopspeedTicket | null
  FreeCheckPriceInfo?: ModeCharge | null
  LastPassengerList?: PassengerRecord[]
  ContactName?: string
  ContactPhone?: string
  CashbackAccountBalance?: number
  BonusPointsCalculationRate?: number
  CanUseBonusPoint?: BonusPoints | null
  IsCanUseCoupon?: boolean
  IsCanUseSupplierCoupon?: boolean
  IsCanChangeTravel?: boolean
  IsNeedBookReason?: boolean
  IsDiyProject?: boolean
  SubjectList?: DiySubject[]
  FinanceCheckInfo?: FinanceCheckInfo | null
}

/** The days, trains and seats are those besides the order's own. */
export interface GrabOrder {
  IsGrabOrder: boolean
  /** The package's `ProductId`. */
  GrabbingId: number
  IsGrabbingSelfPay: boolean
  GradDeadline: number
  DepDates: string[]
  /** Always empty: the trains are in `TrainInfoList`. */
  TrainIds: string[]
  TrainInfoList?: { TrainId: string, DepartStationSZM?: string, ArriveStationSZM?: string }[]
  SeatCodes: string[]
}

export type TicketHolder = NamedTraveller & { IdentityType?: number, IdentityNo?: string }

export interface CheckedTrain {
  SeatName?: string
  TrainNo?: string | number
  DepartDate?: string
  DepCode?: string
  ArrCode?: string
}

/** Without travellers, the member himself is judged. */
export interface StandardTerms {
  TicketModel?: number
  CustomerIds?: string[]
  BookPassengerList?: TicketHolder[]
  ExternalId?: string
  ExternalIdList?: string[]
  UsedCoupons?: UsedCoupon[]
  TopspeedTicketId?: number
  TrainGrabSubmitInfo?: GrabOrder
}

export interface TrainVerdict {
  IsCanSelfPay?: boolean
  /** Of the whole order. */
  ExceedPrice?: number
  BreakRuleList?: BrokenRule[] | null
  BreakRuleReasonInfos?: Reason[] | null
  PassengerList?: CheckedTraveller[] | null
  IsUseZorvelApproval?: boolean
  BookOverIsNeedApprovalFlow?: boolean
  BookNotOverIsNeedApprovalFlow?: boolean
}

/** What the railway says of a traveller. */
export interface RailCheck {
  Id?: number | string
  /** 0: he has passed. */
  CheckLevel: number
  NewCheckResult?: string
  FormartDesc?: string
  /** He has to text this code to the railway, as the message explains. */
  CheckCode?: string
  CheckCodeShowMessage?: string
  /** The account itself is to be verified. */
  IsNeedVerify?: boolean
}

export interface ChosenSeat {
  /** The row, 0 or 1. */
  Line: number
  /** The letter. */
  Type: string
}

export interface SeatWish {
  ChooseSeats?: ChosenSeat[]
  IsAcceptNoSeat?: boolean
  /** 1: the booker is asked before the ticket is issued. */
  ConfirmStage?: number
}

export interface TrainOrderTerms extends TravelFields, Booker, SeatWish {
  ContactName: string
  ContactPhone: string
  BookPassengerList: PassengerRecord[]
  ExternalBusinessOrderIds: string[]
  TicketModel?: number
  InsuranceIds: number[]
  TopspeedTicketId?: number
  IsInsuranceSelfPay?: boolean
  IsTopspeedTickeSelfPay?: boolean
  IsTicketModelSelfPay?: boolean
  /** The traveller pays what lies above the standard. */
  IsSelfPaid?: boolean
  TrainGrabSubmitInfo?: GrabOrder
}

export interface CreatedTrainOrder {
  OrderSerialNo?: string
  CanPay?: boolean
}
