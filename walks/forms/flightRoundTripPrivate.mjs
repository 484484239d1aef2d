import newest from './flightRoundTrip.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(newest)
