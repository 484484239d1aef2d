import { amount, bill, same } from '../compare.mjs'
import { sums } from './claim.mjs'

/** Costs that the enterprise pays straight to the payee. */
export default {
  member: ['clerk'],
  open: ['/pages/bill/CorporateReimbursementBill/create'],
  page: 'pages/bill/CorporateReimbursementBill/create',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreateCorporateReimbursementBill',
  but: /新建费用|请完善/,
  taps: [[4, /从账本导入|删除/], [3, /收款信息|所在部门/]],
  compare(shown, sent, world) {
    const costs = sent.CostList.map(id => world.subject('accountBook/store').ownCost(world.world, world.member, id)?.amount)
    const [list, total] = shown.text.split('企业应付')
    return [bill(shown, sent, world), same('costs', sums(list), costs), amount('total', sums(total)[0], sent.PayAmount)]
  },
}
