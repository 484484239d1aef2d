import {
  agreementExcludedCouponType,
  couponStatus,
  discountCouponType,
  huazhuCouponType,
} from '../../../src/common/endpoints/coupons/coupons'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { hasBoundHuazhu } from '../suppliers/answers'
import { type HeldCoupon, walletOf } from './wallet'

export interface Purchase {
  productType: number
  isBusiness: boolean
  /** Yuan before the coupon. */
  amount: number
  /** What a percentage is taken of, where that is less than the amount. */
  base?: number
  nights?: number
  isAgreementPrice?: boolean
}

export function statusOf({ clock }: World, { isUsed, from, until }: HeldCoupon) {
  if (isUsed) return couponStatus.used
  if (until?.isBefore(clock.now())) return couponStatus.expired
  return from.isAfter(clock.now()) ? couponStatus.early : couponStatus.usable
}

/** Product type 0 stands for all. */
export const serves = (coupon: HeldCoupon, productType: number, isBusiness: boolean) =>
  coupon.isBusiness === isBusiness && (!productType || coupon.products.includes(productType))

/** What speaks against it whatever the price. */
export function unableReason(member: Member, { kind, minNights = 0 }: HeldCoupon, nights = Infinity) {
  if (kind === huazhuCouponType && !hasBoundHuazhu(member)) return '绑定华住会员后可用'
  return nights < minNights ? `连住${minNights}晚及以上可用` : ''
}

export const couponWithId = (world: World, member: Member, couponId: number) => walletOf(world, member).find(({ id }) => id === couponId)

type Reduction = { name: string, yuan: number } | { refusal: string }

/** What the coupon takes off the purchase. It is not used up by this. */
export function priceCoupon(world: World, member: Member, couponId: number, purchase: Purchase): Reduction {
  const { productType, isBusiness, amount, base = amount, nights, isAgreementPrice } = purchase
  const coupon = couponWithId(world, member, couponId)
  if (!coupon || statusOf(world, coupon) !== couponStatus.usable) return { refusal: '优惠券已失效，请重新选择' }
  const refusal = unableReason(member, coupon, nights)
    || (!serves(coupon, productType, isBusiness) && '该优惠券不适用于本订单')
    || (amount < (coupon.minimum ?? 0) && '订单金额不满足优惠券的使用条件')
    || (coupon.kind === agreementExcludedCouponType && isAgreementPrice && '协议价不能使用该优惠券')
  if (refusal) return { refusal }
  const worth = coupon.kind === discountCouponType ? Math.round(base * coupon.amount / 100) : coupon.amount
  return { name: coupon.name, yuan: Math.min(worth, coupon.monthBalance ?? worth, amount) }
}

/** Uses a coupon for the yuan at which it was priced. Returns what gives it back. */
export function spendCoupon(world: World, member: Member, couponId: number, yuan: number): () => void {
  const coupon = couponWithId(world, member, couponId)!
  const book = (sign: 1 | -1) => {
    if (coupon.monthBalance !== undefined) coupon.monthBalance -= sign * yuan
    coupon.isUsed = coupon.monthBalance === undefined ? sign > 0 : coupon.monthBalance <= 0
  }
  book(1)
  return () => book(-1)
}
