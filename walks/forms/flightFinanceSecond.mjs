import { throughFinance } from './hotelFinance.mjs'
import second from './flightSecond.mjs'

/** The second generation's flight form of such an enterprise. */
export default throughFinance(second)
