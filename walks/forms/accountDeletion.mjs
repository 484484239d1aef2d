import { asListed } from '../compare.mjs'

/** An account to which bills are paid out is deleted. */
export default {
  member: ['traveller', 'marketer'],
  open: ['/pages/expenseControl/components/collectionInfoList?type=2'],
  page: 'pages/expenseControl/components/collectionInfoList',
  submit: /^删除$/,
  inRows: true,
  sends: 'DeleteReceiptAccountInfo',
  orders: 2,
  compare: ({ row }, sent, context) => asListed(row, context, 'CollectionInfoId', sent.CollectionInfoId, 'CollectionName', 'BankAccount'),
}
