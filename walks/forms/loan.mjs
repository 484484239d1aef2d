import { amount, bill, day } from '../compare.mjs'

/** An application for a loan, in the newer expense module. */
export default {
  member: ['traveller', 'marketer', 'director', 'voyager', 'pointsSaver'],
  open: ['/pages/expenseControl/CreateLoanApplyBill'],
  page: 'pages/expenseControl/CreateLoanApplyBill',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreateLoanExpense',
  taps: [[3, /收款信息|借款|还款|付款单位|所在部门/]],
  compare: (shown, sent, world) => [
    bill(shown, sent, world),
    amount('amount', shown.rows.借款金额, sent.LoanAmount),
    day('day of the loan', shown.rows.借款日期, sent.LoanDate),
    day('day of the repayment', shown.rows.还款日期, sent.RepaymentDate),
  ],
}
