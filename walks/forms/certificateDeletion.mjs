import { asListed } from '../compare.mjs'
import traveller from './traveller.mjs'

/** A stored certificate of a traveller is deleted, without "save". */
export default {
  ...traveller,
  open: [traveller.open[0], /^外部人员/, /^编辑/],
  submit: /^删除/,
  inRows: true,
  sends: 'DeleteCustomerIdentity',
  but: /^确认$/,
  compare: ({ row }, sent, context) => asListed(row, context, 'IdentityId', sent.IdentityId, 'IdentityName'),
}
