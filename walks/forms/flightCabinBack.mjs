import { choiceOf } from '../steps.mjs'
import form from './flightRoundTrip.mjs'

/** From the page of a flight back to the order form. */
export default choiceOf(form, 'pages/product3.0/flight/detail')
