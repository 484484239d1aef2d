import { amount, bill, day, row } from '../compare.mjs'

/** Whole batches that the finance system has lent are paid back. */
export default {
  member: ['traveller', 'clerk'],
  open: ['/pages/bill/repaymentApplication/edit'],
  page: 'pages/bill/repaymentApplication/edit',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreateRepaymentBill',
  taps: [[3, /批次编号|还款|所在部门/]],
  compare: (shown, sent, world) => [
    bill(shown, sent, world),
    amount('amount', shown.rows.还款金额, sent.RepaymentAmount),
    amount('batches', shown.rows.还款金额, sent.LoanBatchList.reduce((sum, { Amount }) => sum + Number(Amount), 0).toFixed(2)),
    day('day', shown.rows.还款时间, sent.RepaymentDate),
    row('batches', shown.rows.批次编号, sent.LoanBatchList.map(({ BatchNumber }) => BatchNumber)),
  ],
}
