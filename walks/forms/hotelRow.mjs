import { rowOf } from '../steps.mjs'
import form from './hotelNewest.mjs'

const page = 'pages/product3.0/hotel/list/list'

/** From the newest list of hotels to one of them. */
export default rowOf({ ...form, open: [`/${page}`, /. (经济|舒适|高档|豪华)型( ★+)?$/] }, page)
