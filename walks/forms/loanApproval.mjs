import { approvalOf } from './claimApproval.mjs'

/** The same in the newer expense module. */
export default {
  ...approvalOf('借款申请单', 'pages/expenseControl/LoanApplyBillDetail'),
  member: ['approver'],
  open: ['/pages/expenseControl/LoanApplyBillDetail?orderId=JK20260205&isApproval=1'],
  sends: 'Expense/ApprovalExpense',
}
