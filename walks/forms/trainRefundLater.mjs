import { leftOpen } from './flightRefundLater.mjs'
import now from './trainRefund.mjs'

export default leftOpen(now)
