import second from './flightSecond.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(second)
