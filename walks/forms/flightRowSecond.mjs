import { rowOf } from '../steps.mjs'
import form from './flightSecond.mjs'

/** From the second generation's list of flights to one of them. */
export default rowOf(form, 'pages/product2.0/flight/list/list')
