import newest from './hotelNewest.mjs'

/** The newest hotel form, when an earlier stay is booked again. */
export default {
  ...newest,
  member: ['traveller'],
  settings: undefined,
  open: [random => `/pages/order3.0/hotel/detail?orderNo=H${20260101 + random.below(6)}`, /^再次预订$/, /房$/, /^订( |$)/],
}
