import { asListed, same } from '../compare.mjs'

/** A cost is deleted from the account book, in the newer expense module. */
export default {
  member: ['traveller', 'marketer'],
  open: ['/pages/expenseControl/costList'],
  page: 'pages/expenseControl/costList',
  submit: /^删除$/,
  inRows: true,
  sends: 'UpdateExpenseCostStatus',
  orders: 2,
  but: /创建报销单/,
  compare: ({ row }, sent, context) => [
    asListed(row, context, 'CostId', sent.Id, 'PayAmount', 'PayDate'),
    same('state', 4, sent.Status),
  ].flat(),
}
