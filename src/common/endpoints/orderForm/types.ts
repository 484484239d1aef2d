import type { ApprovalerInfos } from '../approval/flow'
import type { CostGroup } from '../costs/costModules'

// What the order forms of all products send and read alike.

/** A traveller as the checks name him. Only employees have a `CustomerId`. */
export interface NamedTraveller {
  Id?: number
  CustomerId?: string
  Name?: string
}

export interface BrokenRule {
  /** Each product numbers its rules in its own way. */
  BreakRuleType: number | string
  BreakRuleTypeName: string
  BreakRuleCustomerList?: { CustomerName: string }[]
}

export interface Reason {
  ReasonId: number
  Reason: string
}

/** What the check of the travel standard says of one traveller. */
export interface CheckedTraveller extends NamedTraveller {
  /** 0 no travel application is needed, 1 one is optional, 2 required */
  NeedTravelForm?: number
  IsCanBook?: boolean
  BookMsg?: string
  IsOver?: boolean
  /** Of a round trip's flight back. */
  IsBackOver?: boolean
  /** A hotel judges room by room. */
  RoomId?: number
  IsNeedApprovalFlow?: boolean
  BookOverIsNeedApprovalFlow?: boolean
  BookNotOverIsNeedApprovalFlow?: boolean
}

/** Whether the member may book for a traveller, and why not. */
export interface PassengerPermission extends NamedTraveller {
  Usable?: boolean
  Message?: string
}

/** The member's points. */
export interface BonusPoints {
  CanUsePoints?: number
  FrozenPoints?: number
  /** Points for one yuan. */
  PersonalUseScale?: number
}

/** A subject of an enterprise that books on its own projects. */
export interface DiySubject {
  SubjectName: string
  /** 0 it has no project, 1 the project is picked, 2 its name is typed */
  Type: number
}

export interface FinanceCheckInfo {
  IsProjectCenterRequired?: boolean
  FinanceConfig?: {
    /** 1 a department is needed, 2 a project */
    costBelongConfigs?: { rangeValue: number }[]
    consumeMemberDepartDesc?: string
    /** Unless it is 0, the finance system finds the department itself. */
    costBelongDepartRule?: number
    needTripReason?: number
  }
}

export const roomFee = 100
export const pointsFee = 500

export interface FeeLine {
  Title: string
  UnitPrice?: number | string
  /** A count, or a text with its unit. */
  Quantity?: number | string
  /** Nights of a room. */
  Days?: number
  /** Points. */
  Ext?: number | string
}

export interface FeeGroup {
  Title: string
  TotalAmount?: number
  FeeType?: number
  SubFeeLDetailist?: FeeLine[]
}

export interface PriceDetail {
  TotalAmount: number
  AmountOfPersonal?: number
  AmountOfCompany?: number | null
  CostDetailTips?: string
  FeeDetailList?: FeeGroup[]
}

/** One card of a gift pack's explanation. */
export interface GiftItem {
  /** 1 a gift, 2 a service, 3 a note */
  ItemType: number
  Amount?: number
  Title: string
  BenefitsDesc?: string
  Body?: string
}

export interface FlightGift {
  Name: string
  WorthPrice?: number
  TextList?: string[]
  Description?: string
}

export interface OfferedInsurance {
  InsuranceId: number
  /** 1: a premium service brings it along. */
  InsuranceType?: number
  InsuranceName: string
  InsuranceTag?: string
  RightsInfo?: string
  /** 0 free, 2 the traveller pays it himself */
  PayType?: number
  SalsePrice: number
  IsSelect?: boolean
  /** Markup. */
  Description?: string
}

export interface InsuranceFile {
  InsuranceFileName: string
  InsuranceFileURL?: string
}

export interface UsedCoupon {
  CouponId: number
  CouponType?: number
}

export interface OrderCostCenter {
  CostCenterId: number
  CostCenterType: number
  CostCenterName: string
}

/** Where the first generation's orders are charged: each passenger's cost centre, or else the order's one. */
export interface CostCenterFields {
  CostCenter?: OrderCostCenter | null
  CostCenterList?: (OrderCostCenter & { CustomerId: string, PassengerId: number, PassengerName: string })[]
}

/** What a finance form tells the finance system; 0 where nothing is chosen. */
export interface FinanceFields {
  ConsumeReasonsId?: number
  ProjectCentreId?: number
  CostBelongInfo?: { DepartmentId: number, CostProjectId: number }
}

/** What every order says about the trip, and about what pays for it. */
export interface TravelFields {
  /** `null`: the member has none. */
  DepartmentId: number | null
  /** The project of an enterprise that books on its own subjects; any other sends its cost fields. */
  CostCenter?: OrderCostCenter | null
  CostCenterListV2?: CostGroup[]
  SubjectName: string
  IsCustomerPaid: boolean
  /** The reason for breaking the travel standard. */
  BreakRuleMsg: string
  /** The reason for the trip. */
  OtherReson: string
  ApprovalerInfos: ApprovalerInfos | null
  IsUseBonusPointsPay: boolean
  UsedCoupons: UsedCoupon[]
}
