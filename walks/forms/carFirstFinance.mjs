import { throughFinance } from './hotelFinance.mjs'
import own from './carFirst.mjs'

/** The first car form, of an enterprise that books through its finance system. */
export default throughFinance(own)
