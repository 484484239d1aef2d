import { same, stands } from '../compare.mjs'

/** The request for a paper invoice. */
export default {
  member: ['accountant'],
  // In the first days of a month there is nothing yet to invoice.
  isInMarch: true,
  open: ['/pages/invoice/apply/apply', /^全选|下单人/, /^下一步$/],
  page: 'pages/invoice/apply/applyDetail',
  submit: /^提交$/,
  sends: 'AddCustomerInvoice',
  but: /^(新增|编辑|删除)/,
  taps: [[3, /发票抬头|配送地址/]],
  compare(shown, sent, { subject, world, member }) {
    const title = subject('invoices/titles').findTitle(world, member, sent.InvoiceId)?.title
    const mail = subject('invoices/addresses').addressesOf(world, member).get(sent.AddressId)
    return [
      title ? stands('title', shown, title.Title, title.Type ? title.No : '') : same('title', '', sent.InvoiceId),
      mail ? stands('address', shown, mail.ContactName, mail.Address) : same('address', '', sent.AddressId),
    ].flat()
  },
}
