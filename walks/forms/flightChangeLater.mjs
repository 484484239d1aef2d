import { leftOpen } from './flightRefundLater.mjs'
import now from './flightChange.mjs'

export default leftOpen(now)
