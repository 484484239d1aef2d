import { rowOf } from '../steps.mjs'
import form from './flightAbroadRoundTrip.mjs'

/** From the list of round trips abroad to one of them. */
export default rowOf(form, 'pages/product2.0/national_flight/list/list_go_back')
