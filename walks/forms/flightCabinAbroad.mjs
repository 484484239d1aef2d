import { choiceOf } from '../steps.mjs'
import form from './flightAbroad.mjs'

/** From the page of a flight abroad to the order form. */
export default choiceOf(form, 'pages/product2.0/national_flight/detail/detail')
