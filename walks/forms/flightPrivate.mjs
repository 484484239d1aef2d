import newest from './flightNewest.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(newest)
