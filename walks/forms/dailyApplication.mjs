import { amount, bill, nameOfCenter, row, same } from '../compare.mjs'

/** An application for ordinary business costs. */
export default {
  member: ['clerk', 'clerk', 'marketer', 'traveller', 'director', 'voyager'],
  open: ['/pages/bill/CreateDailyApplyBill'],
  page: 'pages/bill/CreateDailyApplyBill',
  submit: /^提交$/,
  patience: 15,
  sends: 'CreateDailyApplyBill',
  taps: [[3, /消费类别|增加明细|删除|成本中心|所在部门/]],
  compare(shown, sent, world) {
    const { costTypes } = world.subject('billForms/offers')
    const nameOf = id => costTypes.find(({ CostTypeId }) => CostTypeId === id)?.CostTypeName
    return [
      bill(shown, sent, world),
      amount('total', /消费总额： ?￥ ?([\d.,]+)/.exec(shown.text)?.[1], sent.TotalAmount),
      same('lines', shown.cards.map(({ rows }) => `${rows.消费类别} ${Number(rows.消费金额)}`),
        sent.DailyDetails.map(({ FeeType, FeeAmount }) => `${nameOf(FeeType)} ${Number(FeeAmount)}`)),
      row('cost centre', shown.rows.成本中心, nameOfCenter(sent.CostCenter, world)),
    ]
  },
}
