import { privately } from './hotelPrivate.mjs'
import second from './hotelSecond.mjs'

export default privately(second)
