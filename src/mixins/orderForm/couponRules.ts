import { type Coupon, discountCouponType } from '@/common/endpoints/coupons/coupons'
import { toFen } from '@/common/utils/money'
import { type AnyCoupon, type ChosenCoupon, hasThreshold, isExcluded, minimumOf } from '@/mixins/coupons/chosenCoupon'

export const largestFirst = (coupons: Coupon[]) => [...coupons].sort((one, other) => toFen(other.CouponAmount) - toFen(one.CouponAmount))

/** Stands in the place of the amount while his own coupon takes nothing off. */
export const notReached = '订单金额不满足使用条件'

export const isReached = (coupon: AnyCoupon, amount: number) => !hasThreshold(coupon) || (minimumOf(coupon) ?? 0) <= amount

/** The form itself chooses none whose minimum isn't known. */
export const canSuggest = (coupon: AnyCoupon, amount: number) =>
  isReached(coupon, amount) && (!hasThreshold(coupon) || minimumOf(coupon) !== undefined)

/** A usable percentage always wins; else the largest amount that this order may have. */
export function bestCoupon(coupons: Coupon[], amount: number, memberOrPactType?: number) {
  const usable = largestFirst(coupons).filter(({ IsVaild }) => IsVaild)
  const applies = (coupon: Coupon) => !isExcluded(coupon, memberOrPactType) && canSuggest(coupon, amount)
  return usable.find(({ IncrementType }) => IncrementType === discountCouponType) ?? usable.find(applies)
}

/** Yuan off. A percentage of `base` gives whole yuan, halves going up, and no more than is left of the month's balance. */
export function couponPrice(coupon: ChosenCoupon, base: number) {
  const { IncrementType, CouponType, CouponAmount = 0, MonthBalanceAmount = 0, Price = 0 } = coupon
  if (IncrementType !== discountCouponType || CouponType !== 1) return Price
  const yuan = Math.round(toFen(base) * toFen(CouponAmount) / 1_000_000)
  return MonthBalanceAmount > 0 ? Math.min(yuan, MonthBalanceAmount) : yuan
}
