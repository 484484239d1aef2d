import { same, stands } from '../compare.mjs'

/** The request for electronic invoices. */
export default {
  member: ['treasurer', 'traveller'],
  open: ['/pages/my2.0/invoice/application', /^全选|出行人/, /^下一步$/],
  page: 'pages/my2.0/invoice/applicationDetail',
  prepare(subject, world, member) {
    const titles = subject('invoices/memberTitles').memberTitlesOf(world, member)
    for (const type of [1, 2]) {
      const id = 7000 + type
      titles.set(id, { id, type, invoiceTitle: `抬头${id}`, email: `${id}@example.com`, invoiceTax: `91310000MA1K0${id}` })
    }
  },
  submit: /^提交$/,
  sends: 'settlement/order/apply',
  but: /^(新增|编辑|删除)/,
  taps: [[3, /发票抬头/]],
  compare(shown, sent, { subject, world, member }) {
    const title = subject('invoices/memberTitles').memberTitlesOf(world, member).get(sent.baseInvoiceId)
    return [
      stands('title', shown, sent.invoiceTitle, title?.invoiceTitle),
      stands('tax number', shown, sent.invoiceTax, title?.invoiceTax),
      stands('mail', shown, sent.email),
      sent.isAll ? [] : same('number of orders', Number(/(\d+)张订单/.exec(shown.text)?.[1]), sent.orderSerialNos.length),
    ].flat()
  },
}
