import { asListed } from '../compare.mjs'
import removal from './costRemoval.mjs'

/** One that was put aside is deleted. */
export default {
  ...removal,
  prepare: (subject, world, member) =>
    subject('accountBook/store').ownCosts(world, member).slice(0, 4).forEach(cost => (cost.state = 'removed')),
  open: ['/pages/bill/accountBook/index/index?type=3'],
  submit: /^删除$/,
  but: /一键清空/,
  sends: 'DeleteCustomerCost',
  compare: ({ row }, sent, context) =>
    sent.CostIds.flatMap(id => asListed(row, context, 'CostId', id, 'PayAmount', 'PayDate')),
}
