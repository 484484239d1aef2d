import abroad from './flightAbroad.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(abroad)
