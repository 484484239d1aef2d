import { choiceOf } from '../steps.mjs'
import form from './flightAbroadRoundTrip.mjs'

/** From the page of a round trip abroad to the order form. */
export default choiceOf(form, 'pages/product2.0/national_flight/detail/detail')
