import { same } from '../compare.mjs'
import newest from './hotelNewest.mjs'

function asPrivate(step, given) {
  const address = typeof step === 'function' ? step(...given) : step
  return `${address}${address.includes('?') ? '&' : '?'}isPrivate=1`
}

/** A private trip, which has coupons and points instead of a travel standard. */
export const privately = form => ({
  ...form,
  open: [(...given) => asPrivate(form.open[0], given), ...form.open.slice(1)],
  taps: [[2, /入住人|乘机人|乘车人|^\d间$/], [3, /优惠券|积分|保险|险$/]],
  compare: (shown, sent, world) => [...form.compare(shown, sent, world), same('purpose', 0, sent.IsTravelBussiness)],
})

export default privately(newest)
