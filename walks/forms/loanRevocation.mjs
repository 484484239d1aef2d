import { revocationOf } from './claimRevocation.mjs'

/** The same for a loan, in the classic expense module. */
export default revocationOf('clerk', 'pages/bill/LoanApplyBillDetail', 'JK20260305', 'CustomerBill/ApprovalRevoke')
