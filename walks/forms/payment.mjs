import { amount, bill, day, row } from '../compare.mjs'

/** A bill that the enterprise is to pay. */
export default {
  member: ['clerk', 'clerk', 'marketer', 'traveller', 'director', 'voyager'],
  open: ['/pages/bill/CreatePaymentBill/CreatePaymentBill'],
  page: 'pages/bill/CreatePaymentBill/CreatePaymentBill',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreatePaymentBill',
  taps: [[3, /收款信息|单位|个人|付款|所在部门|紧急程度/]],
  compare(shown, sent, world) {
    const { purposes, urgencies } = world.subject('billForms/offers')
    const nameOf = (options, id) => options.find(({ OptionId }) => OptionId === id)?.OptionName
    return [
      bill(shown, sent, world),
      amount('amount', shown.rows.付款金额, sent.PayAmount),
      day('day', shown.rows.付款日期, sent.PayTime),
      row('purpose', shown.rows.付款用途, nameOf(purposes, sent.PaymentPurpose)),
      row('urgency', shown.rows.紧急程度, nameOf(urgencies, sent.Urgency)),
    ]
  },
}
