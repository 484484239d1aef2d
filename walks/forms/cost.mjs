import { amount, day, row, same } from '../compare.mjs'

const details = ['TravelerName', 'StayDepartArea', 'ArriveArea', 'SeatsClass', 'GuestName', 'LeaveDate', 'CheckInDepartDate']

/** A cost of the account book is changed, in the newer expense module. */
export default {
  member: ['traveller', 'marketer'],
  open: ['/pages/expenseControl/costList', /￥[\d.]+ .*\d{4}-\d\d/],
  page: 'pages/expenseControl/editCost',
  submit: /^保存$/,
  patience: 15,
  sends: 'SaveExpenseCostInfo',
  but: /再记|删除|报销|编辑/,
  taps: [[3, /日期|费用类别/]],
  compare({ rows, fields, pictures }, sent, { subject }) {
    const type = subject('billForms/offers').costTypes.find(({ CostTypeId }) => CostTypeId === (sent.CostTypeId ?? sent.CostType))
    return [
      amount('amount', rows.金额, sent.PayAmount),
      day('day', rows.支付日期, sent.PayDate),
      // A refused list of types leaves only the name.
      row('type', rows.费用类别, type?.CostTypeName ?? sent.CostTypeName),
      details.filter(name => sent[name] && !/^1900/.test(sent[name]))
        .flatMap(name => Object.values(rows).includes(sent[name]) ? [] : same(name, 'not on the page', sent[name])),
      same('remark', fields.备注, sent.Remark),
      row('number of invoices', fields['* 发票数量'], sent.InvoiceCount),
      same('new pictures', pictures, (sent.OtherImages ?? []).filter(address => /uploads/.test(address))),
    ].flat()
  },
}
