import { choiceOf } from '../steps.mjs'
import form from './flightNewest.mjs'

/** From the newest page of a flight to the order form. */
export default choiceOf(form, 'pages/product3.0/flight/detail')
