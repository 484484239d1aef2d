import trip, { leavesForm } from './claim.mjs'

/** The newer expense module's claim for ordinary costs. */
export default { ...trip, open: ['/pages/expenseControl/CreateReimbursementBill?billType=5'], but: leavesForm }
