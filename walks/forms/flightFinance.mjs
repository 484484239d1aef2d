import { throughFinance } from './hotelFinance.mjs'
import first from './flightFirst.mjs'

/** The first generation's flight form, one way, of such an enterprise. */
export default { ...throughFinance(first), page: 'pages/flight/writeOrderDc/financeOrderWrite' }
