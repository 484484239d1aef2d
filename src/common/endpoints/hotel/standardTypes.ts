// How the hotel order forms ask about the travel standard, and its verdict.

import type { BrokenRule, CheckedTraveller, Reason, UsedCoupon } from '../orderForm/types'

export interface Resident {
  Id?: number
  ResidentId: number
  Name?: string
  ResidentName: string
  CustomerId?: string
  RoomIndex: number
  OverReason: string
  ProcessInstanceId?: string
}

export interface StandardParams {
  HotelId?: string | number
  SingalRoomPrice: number
  CheckInDate?: string
  CheckOutDate?: string
  Days?: number
  ExternalId: string
  ArrivalDate?: string
  ExternalIdList?: string[]
  HotelCouponId?: number
  UsedCoupons?: UsedCoupon[]
  HotelGiftPackageId?: number
  StandardAmount?: number | string
  IsPrivilegeStaffs?: boolean
  RoomResidentList: { RoomId: number, CustomerIds: (string | null)[], ResidentInfos: Resident[] }[]
}

/** What the guests get for staying below the standard. */
export interface CashBackInfo {
  TotalCashBackPrice?: number
  Desc?: string
  Rewards?: { ResidentName: string, TravelStandardCashBackPrice: number }[]
}

export interface StandardVerdict {
  BookingConfigList?: CheckedTraveller[]
  RoomResidentOverList?: CheckedTraveller[]
  BreakRuleList?: BrokenRule[]
  BreakRuleReasonInfos?: Reason[]
  /** Yuan above the standard, for all rooms and nights. */
  ExcessAmount?: number
  /** Only when the booker has a say in who pays the excess. */
  PayTypeOptionsForExcessAmount?: number[] | null
  IsUseZorvelApproval?: boolean
  CashBackInfo?: CashBackInfo
  /** Two channels go by these. */
  IsOver?: boolean
  IsSupportPayForExcessAmount?: boolean
}
