import { asListed } from '../compare.mjs'

/** It is given up again. */
export default {
  member: ['traveller', 'marketer', 'pointsSaver'],
  open: ['/pages/my/bindAccount/bindList'],
  page: 'pages/my/bindAccount/bindList',
  submit: /^解除绑定$/,
  inRows: true,
  sends: 'UnboundSupplierMember',
  but: /^立即绑定$/,
  compare: ({ row }, sent, context) => asListed(row, context, 'SupplierType', sent.SupplierType, 'SupplierName'),
}
