import { leftOpen } from './flightRefundLater.mjs'
import now from './hotelCancel.mjs'

export default leftOpen(now)
