import { rowOf } from '../steps.mjs'
import form from './flightAbroad.mjs'

/** From the list of flights abroad to one of them. */
export default rowOf(form, 'pages/product2.0/national_flight/list/list')
