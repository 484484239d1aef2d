import abroad from './hotelAbroadSecond.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(abroad)
