import { privately } from './hotelPrivate.mjs'
import newest from './trainTransfer.mjs'

export default privately(newest)
