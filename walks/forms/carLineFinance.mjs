import { throughFinance } from './hotelFinance.mjs'
import own from './carLine.mjs'

/** The line index's form for a car, of an enterprise that books through its finance system. */
export default throughFinance(own)
