import { rowOf } from '../steps.mjs'
import form from './flightNewest.mjs'

/** From the newest list of flights to one of them. */
export default rowOf(form, 'pages/product3.0/flight/list')
