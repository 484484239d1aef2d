import { type Envelope, query, type Reply } from '../../endpoint'
import type { BrokenRule } from '../orderForm/types'
import type { CostDetail } from './costs'

/** Something that can be done with an order now. What a `Type` means depends on the page; 0 is shown and does nothing. */
export interface OrderButton {
  Type: number | string
  Name: string
  /** What the action needs: an order number, a phone number. */
  Link: string
  /** What to ask first. */
  DescText: string
  /** 1 stands out. */
  UIStyle?: number
}

export interface ChangeReasons {
  ChangeReason?: string
  ChangeReasonCodeDescribe?: string
  RefundReason?: string
  RefundReasonCodeDescribe?: string
}

export interface OrderPassenger extends ChangeReasons {
  PassengerId?: number
  /** On a train; the second is his id in the order as it was first booked. */
  Id?: number
  OrignalPassengerId?: number
  Name: string
  IdentityTypeName?: string
  IdentityNo?: string
  TicketNo?: string
  SeatName?: string
  Price?: number
  /** "05车,12A号" */
  SeatNo?: string
  TicketGate?: string
  Status?: number
  StatusStr?: string
  IsShowFaildReason?: boolean
  FalidReason?: string
  FaildReason?: string
  OverReason?: string
  ButtonList?: OrderButton[]
}

/** One kind of cost attribution, with what each traveller's costs are booked on. */
export interface CostAttribution {
  modelName: string
  veidoo?: number
  members?: { memberId?: string, passengerName: string, items?: { selectName: string }[] }[]
}

/** What the older details and the approval details of all products tell alike, beside the reply's code. */
export interface OrderFields extends Envelope {
  /** Code, title and explanation; in the last, "ProccessTime" stands for the field of that name. */
  Status: [number | string, string, string?]
  ProccessTime?: string
  /** Hotels say the first, the other products the second. */
  Countdown?: number | boolean
  IsNeedCountDown?: number | boolean
  ExpireTime?: string
  SystemTime?: string
  ButtonList?: OrderButton[]
  IsTravelBussiness?: number | boolean
  IsShowApprovalList?: boolean
  BreakRuleMsg?: string
  BreakRuleList?: BrokenRule[]
  BusinessOrderPassengerNames?: string
  OrderCostCenterList?: { PassengerName: string, CostCenterName: string, DepartmentName?: string }[]
  OrderCostCenterListV2?: CostAttribution[]
  TripReasonName?: string
  ProjectCenterName?: string
  IsShowDepartmentName?: boolean
  IsDiyProject?: boolean
  IsCustomerPaid?: boolean
  CostCenterName?: string
  SubjectName?: string
  Creater?: string
  ContactPhone?: string
  ContactEmail?: string
  Department?: string
  CreateTime?: string
  OtherReason?: string
  TravelChangeReason?: string
  CostDetail?: CostDetail
  OrderBonusPointsInfo?: { TotalBonusPointsAmount?: number | string, PassengerBonusPointsDetails?: EarnedPoints[] }
}

export interface EarnedPoints {
  PassengerName: string
  BonusPointsAmount: number
}

export interface OrderDetailParams {
  OrderSerialNo: string
  /** Lets a colleague see the order. */
  BookerMemberId?: string
}

/** What the newest details of all products tell alike. */
export interface OrderData {
  OrderSerialNo: string
  OrderStatusInfo: { Status: number, StatusText: string, Description?: string }
  ButtonList?: OrderButton[]
  ExpireTime?: string
  TotalPrice?: number
  ContacterInfo?: { PhoneNum?: string }
  CreateName?: string
  TravelBusinessId?: string
}

export interface TravelBusinessInfo {
  BusinessOrderPassengerNames?: string
  BookingReason?: { BookingMsg?: string }
  BelongInfo?: { Department?: string, OrderCostCenterList?: CostAttribution[] }
  BreakInfo?: { BreakRuleMsg?: string, BreakRuleList?: BrokenRule[] }
  RefundChangeInfo?: { RefundChangeList?: (ChangeReasons & { PassengerName: string })[] }
  FeeMainstay?: { IsCustomerPaid?: boolean, SubjectName?: string, CostCenterName?: string }
  IsShowApprovalList?: boolean
}

export const getOrderTravelBusinessInfo = query<
  { OrderSerialNo: string },
  Reply<TravelBusinessInfo>
>('common', 'api/Order/GetOrderTravelBusinessInfo', 'POST')
