import type { OpenPage } from '@/kit/page'
import type { Cost } from './price'

/** What only a hotel rate says about coupons. */
export interface CouponTerms {
  policyId?: string
  /** Of the stay. */
  arrivalDate?: string
  departureDate?: string
  isCanUseSupplierCoupon?: boolean
  /** 1 an agreement price, 2 a chain's member price */
  memberOrPactType?: number
}

/** What the kit asks of the form that stands on it. */
export interface OrderFormHost {
  productType: number
  cost(): Cost
  /** After a choice on another page: where another coupon or application `hasChanged` the order, repeats the checks. */
  follow(hasChanged: boolean, isCoupon?: boolean): void
  /** Has the travel standard checked, by `checkStandard`. */
  validataStandard(): unknown
  /** A failure sends the user back: the time to tell the page below to load again. */
  beforeBack?(below?: OpenPage): void
  couponTerms?(): CouponTerms
  /** False while these travellers cannot pay the excess themselves, whatever the enterprise allows. */
  mayPaySelf?(): boolean
  is12306Account?(): boolean
  Check12306Passenger?(): unknown
}
