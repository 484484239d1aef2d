import { privately } from './hotelPrivate.mjs'
import newest from './trainNewest.mjs'

export default privately(newest)
