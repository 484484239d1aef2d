import { throughFinance } from './hotelFinance.mjs'
import newest from './meal.mjs'

/** The newest form for meals, of an enterprise that books through its finance system. */
export default throughFinance(newest)
