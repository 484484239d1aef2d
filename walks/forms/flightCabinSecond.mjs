import { choiceOf } from '../steps.mjs'
import form from './flightSecond.mjs'

/** From the second generation's page of a flight to the order form. */
export default choiceOf(form, 'pages/product2.0/flight/detail/detail')
