import { throughFinance } from './hotelFinance.mjs'
import newest from './hotelNewest.mjs'

/** The newest hotel form, which has no rows for the finance system. */
export default throughFinance(newest)
