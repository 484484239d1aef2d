import { throughFinance } from './hotelFinance.mjs'
import second from './hotelSecond.mjs'

/** The second generation's hotel form of such an enterprise. */
export default throughFinance(second)
