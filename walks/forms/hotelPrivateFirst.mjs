import first from './hotelFirst.mjs'
import { privately } from './hotelPrivate.mjs'

export default privately(first)
