import { throughFinance } from './hotelFinance.mjs'
import newest from './flightNewest.mjs'

/** The newest flight form, which has no rows for the finance system. */
export default throughFinance(newest)
