import { asListed } from '../compare.mjs'
import request from './invoice.mjs'

/** A title for electronic invoices is deleted. */
export default {
  member: ['treasurer', 'traveller'],
  prepare: request.prepare,
  open: ['/pages/my2.0/invoice/titleList'],
  page: 'pages/my2.0/invoice/titleList',
  submit: /^删除/,
  inRows: true,
  sends: 'member/invoice/delete',
  orders: 2,
  compare: ({ row }, sent, context) => asListed(row, context, 'id', sent.id, 'invoiceTitle'),
}
