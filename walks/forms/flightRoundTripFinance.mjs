import { throughFinance } from './hotelFinance.mjs'
import first from './flightRoundTripFirst.mjs'

/** The first generation's round trip of such an enterprise. */
export default { ...throughFinance(first), page: 'pages/flight/writeOrderWf/financeOrderWrite' }
