import { computed, reactive, toRefs } from 'vue'
import type { Booking } from './booking'
import type { Checks } from './checks'
import { coupon3Mixin } from './coupons'
import type { OrderFormHost } from './host'
import { points3Mixin } from './points'

/** What an order costs as the form stands. Nobody has to compute it: the total, the coupon, the points and the shares follow from this. */
export interface Cost {
  /** Absent while nobody travels, and where only the service knows the total. */
  beforeCoupon?: number
  /** Of which a coupon takes its percentage, if not of that. */
  couponBase?: number
  /** With so much off by the coupon. */
  total(off: number): number
  /** What the traveller pays himself of what is left. */
  personal(total: number): number
}

export function priceMixin(host: OrderFormHost, booking: Booking, checks: Checks) {
  const cost = computed(() => host.cost())
  const coupons = coupon3Mixin(host, booking, checks, () => cost.value)
  const points = points3Mixin(booking, () => cost.value.total(coupons.off))
  const { totalPrice } = toRefs(points)
  const amountOfPersonal = computed(() => cost.value.personal(totalPrice.value))

  const showCashbackAccountBalanceTip = computed(() => {
    const { isTravelBussiness, cashbackAccountBalance: balance } = booking
    return isTravelBussiness
      ? amountOfPersonal.value > 0 && balance >= amountOfPersonal.value
      : balance > 0 && balance >= totalPrice.value
  })

  return reactive({ ...toRefs(coupons), ...toRefs(points), amountOfPersonal, showCashbackAccountBalanceTip })
}
