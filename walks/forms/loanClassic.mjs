import newest from './loan.mjs'

/** The classic expense module's application for a loan. */
export default {
  ...newest,
  member: ['clerk', 'bookkeeper', 'marketer'],
  open: ['/pages/bill/CreateLoanApplyBill'],
  page: 'pages/bill/CreateLoanApplyBill',
  sends: 'CreateLoanApplyBill',
}
