import { leavesForm } from './claim.mjs'
import trip from './claimClassic.mjs'

/** The classic expense module's claim for ordinary costs. */
export default { ...trip, open: ['/pages/bill/CreateReimbursementBill?billType=5'], but: leavesForm }
