import { command, query, type Reply } from '../../endpoint'

// The kinds of coupon (`IncrementType`) that are not just an amount off.
/** It needs a bound account with Huazhu. */
export const huazhuCouponType = 14
/** They apply from `MinimumCharge` on. */
export const thresholdCouponTypes = [15, 22]
/** Its `CouponAmount` is a percentage. */
export const discountCouponType = 32
/** Not for agreement or member prices. */
export const agreementExcludedCouponType = 209

export const couponStatus = { early: 0, usable: 1, used: 2, expired: 3 }

export interface Coupon {
  CouponId: number
  CouponName?: string
  CouponAmount?: number
  IncrementType: number
  /** 1: the amount is a percentage. */
  CouponType?: number
  /** What a percentage may still take off this month; 0: no limit. */
  MonthBalanceAmount?: number
  CouponStatus: number
  /** It can be used for the order that was asked about. */
  IsVaild?: boolean
  UnableReason?: string
  IsSelect?: boolean
  RuleInfo?: { RuleDetails?: { MinimumCharge?: number, Desc?: string } } | null
  /** The member's account with Huazhu is bound. */
  IsJoinEnterprise?: boolean
  EndValidDate: string
  /** The product types that it serves. */
  NewProductType?: number[]
  /** The hotel filter that finds what it applies to. */
  SearchFilter?: string
}

export interface CouponSearch {
  /** 0: all products. */
  ProductType: number
  Status: number
  Page: { Index: number, Size: number }
  /** The request layer adds it. */
  IsTravelBussiness?: number
  /** These four describe a hotel stay. */
  StartDate?: string
  EndDate?: string
  PolicyId?: string
  IsCanUseSupplierCoupon?: boolean
}

export interface CouponRules {
  Amount: number
  /** 1: the amount is a percentage. */
  CouponType?: number
  StartDate?: string | null
  /** Before 2000: it never ends. */
  EndDate?: string | null
  ProductLines?: string
  /** One rule a line. */
  UsedRules?: string | null
}

export const getMyValidCouponCountApi = query<
  { ProductType: number, IsTravelBussiness: number },
  Reply<{ CouponCount?: number }>
>('common', 'api/coupon/GetMyValidCouponCount', 'POST')

export const GetMyCouponList = query<
  CouponSearch,
  Reply<{ CouponList?: Coupon[] | null, PageInfo?: { PageNums: number, RowNums?: number } }>
>('common', 'api/coupon/GetMyCouponList')

export const GetCouponDetail = query<
  { CouponId: number, IncrementType: number | string },
  Reply<CouponRules>
>('common', 'api/coupon/GetCouponDetail')

export const ReceiveManJianCoupons = command<
  { ExternalCompanyLevel: string, ProductType: number, PlatId: string },
  Reply<{ Msg: string }>
>('common', 'api/Activity/ReceiveManJianCoupons')
