import { amount, bill, day, row } from '../compare.mjs'

/** Money is paid back against open loans. */
export default {
  member: ['traveller'],
  open: ['/pages/expenseControl/CreateRepayBill/CreateRepayBill'],
  page: 'pages/expenseControl/CreateRepayBill/CreateRepayBill',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreateRepaymentExpense',
  taps: [[3, /借款单号|还款|所在部门/]],
  compare(shown, sent, world) {
    const account = world.subject('billAccounts/accounts').payAccountsOf(world.member.enterprise)
      .find(({ Id }) => Id === sent.RepaymentAccountId)
    return [
      bill(shown, sent, world),
      amount('amount', shown.rows.还款金额, sent.RepaymentAmount),
      day('day', shown.rows.还款时间, sent.RepaymentDate),
      row('loans', shown.rows.借款单号, sent.VerificationRecordList.join(' ')),
      row('account', /\d{9,}/.exec(shown.rows.收款信息)?.[0], account?.BankAccount),
    ]
  },
}
