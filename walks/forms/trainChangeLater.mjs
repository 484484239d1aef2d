import { leftOpen } from './flightRefundLater.mjs'
import now from './trainChange.mjs'

export default leftOpen(now)
