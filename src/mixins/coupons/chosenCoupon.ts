import {
  agreementExcludedCouponType,
  type Coupon,
  couponStatus,
  discountCouponType,
  thresholdCouponTypes,
} from '@/common/endpoints/coupons/coupons'
import type { CouponTerms } from '@/mixins/orderForm/host'
import { pickerPage } from '@/mixins/pickers/picker'

/** The coupon that a form holds. */
export interface ChosenCoupon {
  /** 0 or absent: none. */
  Id?: number
  Name?: string
  /** Yuan off; of a discount coupon at first its percentage. */
  Price?: number
  IncrementType?: number
  /** The user has chosen, so the form chooses no more. */
  isCustomerCheck?: boolean | number
  /** 1: the user wants none. */
  IsNoCheck?: number
  /** Of one with a minimum. */
  RuleInfo?: Coupon['RuleInfo']
  /** These three belong to discount coupons. */
  CouponType?: number
  CouponAmount?: number
  MonthBalanceAmount?: number
}

/** As the service lists it or as a form holds it: `setCouponItem` reads both. */
export type AnyCoupon = Partial<Coupon> & ChosenCoupon

export const noCoupon: ChosenCoupon = { Id: 0, Price: 0, Name: '', IsNoCheck: 1, IncrementType: 0 }

export const hasThreshold = ({ IncrementType = 0 }: AnyCoupon) => thresholdCouponTypes.includes(IncrementType)
export const minimumOf = ({ RuleInfo }: AnyCoupon) => RuleInfo?.RuleDetails?.MinimumCharge

/** `memberOrPactType`: 1 an agreement price, 2 a chain's member price */
export const isExcluded = ({ IncrementType }: AnyCoupon, memberOrPactType?: number) =>
  IncrementType === agreementExcludedCouponType && (memberOrPactType === 1 || memberOrPactType === 2)

export function setCouponItem(coupon: AnyCoupon): ChosenCoupon {
  const { IncrementType, IsNoCheck } = coupon
  return {
    Id: coupon.CouponId || coupon.Id || 0,
    Name: (hasThreshold(coupon) && coupon.RuleInfo?.RuleDetails?.Desc) || coupon.CouponName || coupon.Name || '',
    Price: coupon.CouponAmount || coupon.Price || 0,
    IncrementType,
    isCustomerCheck: coupon.isCustomerCheck || 0,
    ...(IsNoCheck !== undefined && { IsNoCheck }),
    ...(hasThreshold(coupon) && { RuleInfo: coupon.RuleInfo }),
    ...(IncrementType === discountCouponType && {
      CouponType: coupon.CouponType ?? 0,
      CouponAmount: Number(coupon.CouponAmount) || 0,
      MonthBalanceAmount: coupon.MonthBalanceAmount ?? 0,
    }),
  }
}

interface CouponOrder extends CouponTerms {
  productType: number
  /** The one that the form holds. */
  couponId?: number
  /** Before the coupon: thresholds are measured against it. */
  totalPrice: number
}

/** The coupon page's `loginType` for a visitor whom a partner's link has signed in. */
export const byTemporaryCode = 3

export const couponPage = '/pages/common2.0/coupon/index'

/** Gives the function that opens the coupons of an order; `held` tells the page whether the user wants none. */
export function couponRow(take: (coupon: AnyCoupon) => unknown) {
  const open = pickerPage<AnyCoupon>(couponPage, 'coupon', take)
  return ({ couponId = 0, isCanUseSupplierCoupon, ...order }: CouponOrder, held?: ChosenCoupon) =>
    open(held, { ...order, status: couponStatus.usable, couponId, canUseSupplierCoupon: isCanUseSupplierCoupon ? 1 : 0 })
}
