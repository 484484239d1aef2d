import { choiceOf } from '../steps.mjs'
import form from './flightFirst.mjs'

/** From the first generation's page of a flight to the order form. */
export default choiceOf(form, 'pages/flight/detail/detail')
