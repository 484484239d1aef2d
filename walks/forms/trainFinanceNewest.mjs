import { throughFinance } from './hotelFinance.mjs'
import newest from './trainNewest.mjs'

/** The newest train form, which has no rows for the finance system. */
export default throughFinance(newest)
