import { asListed } from '../compare.mjs'

/** A title for paper invoices is deleted. */
export default {
  member: ['accountant'],
  open: ['/pages/invoice/title/title'],
  page: 'pages/invoice/title/title',
  submit: /^删除/,
  inRows: true,
  sends: 'DelInvoiceTitleInfo',
  orders: 2,
  compare: ({ row }, sent, context) => asListed(row, context, 'Tid', sent.Tid, 'Title'),
}
