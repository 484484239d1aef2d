import { throughFinance } from './hotelFinance.mjs'
import first from './trainFirst.mjs'

/** The first generation's train form of an enterprise that books through its finance system. */
export default { ...throughFinance(first), page: 'pages/train/writeOrder/financeOrderWrite' }
