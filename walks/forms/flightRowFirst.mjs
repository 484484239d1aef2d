import { rowOf } from '../steps.mjs'
import form from './flightFirst.mjs'

/** From the first generation's list of flights to one of them. */
export default rowOf(form, 'pages/flight/list/list')
