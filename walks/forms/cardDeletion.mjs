import { asListed } from '../compare.mjs'

/** A saved credit card is deleted. */
export default {
  member: ['traveller'],
  open: ['/pages/hotel/hotelReplace/hotelReplace'],
  page: 'pages/hotel/hotelReplace/hotelReplace',
  submit: /^删除/,
  inRows: true,
  sends: 'DeleteCreditCard',
  orders: 2,
  compare: ({ row }, sent, context) => asListed(row, context, 'CreditID', sent.CreditID, 'BelongBank', 'CreditNumber'),
}
