import { asListed, same } from '../compare.mjs'
import newest from './costDeletion.mjs'

/** A cost is put aside in the classic expense module. */
export default {
  ...newest,
  member: ['clerk'],
  open: ['/pages/bill/accountBook/index/index'],
  page: 'pages/bill/accountBook/index/index',
  submit: /^移除$/,
  sends: 'UpdateCustomerCostStuatus',
  compare: ({ row }, sent, context) => [
    asListed(row, context, 'CostId', sent.CostId, 'PayAmount', 'PayDate'),
    same('state', 3, sent.Status),
  ].flat(),
}
