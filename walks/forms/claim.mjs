import { amount, bill, nameOfCenter, row, same } from '../compare.mjs'

export const sums = text => [...text.matchAll(/￥ ?(-?[\d.]+)/g)].map(([, yuan]) => Number(yuan))

export const leavesForm = /新建费用|查看我的借款单|请完善/
// Other costs or trips hardly ever fit together.
const fitsNothing = /￥(?!-?(88|42\.6|760|73|95|640) )[\d.]+ .*\d{4}-\d\d|(2025-|2026-01-|2026-02-0|2026-03-1).* 出差事由/

/** A claim for the costs of a trip, in the newer expense module. */
export default {
  member: ['traveller'],
  isInMarch: true,
  // With costs that fit their application.
  open: ['/pages/expenseControl/costList', /^选择$/, /^选择￥-?(760|73)的/, /^选择￥-?(42\.6|88)的/, /^创建报销单/, /^差旅报销单$/],
  page: 'pages/expenseControl/CreateReimbursementBill',
  submit: /^提交$/,
  patience: 20,
  sends: 'SaveExpenseInfo',
  search: field => /姓名/.test(field) && ['林', '孙'],
  but: new RegExp(`${leavesForm.source}|${fitsNothing.source}`),
  taps: [[4, /从账本导入|关联|添加明细|删除/], [3, /报销人|项目归属|成本中心|收款信息|付款单位|所在部门/]],
  compare(shown, sent, world) {
    const { rows, text } = shown
    const { subject, member } = world
    const groups = sent.ExpenseDetailList ?? sent.ReimbursementBillDetailList
    const loans = sent.LoanExpenseList ?? sent.LoanBillList
    const cards = shown.cards.filter(({ rows }) => '关联申请' in rows)
    const settled = shown.cards.find(({ text }) => /^核销借款/.test(text))?.text + shown.agreed
    const claimant = subject('claims/employees').employeesOf(world).find(({ Id }) => Id === sent.ReimbursementMemberId)
    const loanOf = no => subject('bills/bills').billsOf(world.world).find(one => one.no === no)
    return [
      bill(shown, { DepartmentId: sent.ExpenseDepartmentId ?? sent.ReimbursementDepartmentId, ...sent }, world),
      row('claimant', rows.报销人?.split(' - ')[0], claimant?.Name),
      same('number of groups', cards.length, groups.length),
      groups.flatMap((group, index) => {
        const { rows = {}, text = '' } = cards[index] ?? {}
        const costs = group.CostList.map(id => subject('accountBook/store').ownCost(world.world, member, id)?.amount)
        return [
          same('application', rows.关联申请, group.ApplyExpenseSerialNo || group.ApplyBillSerialNo || ''),
          same('cost centre', rows.成本中心, nameOfCenter(group.CostCenter, world)),
          row('project', rows.项目归属?.replace(/^\w+-/, ''), group.ProjectAttributionName),
          same('costs', sums(text), costs),
        ].flat()
      }),
      amount('sum', /报销金额:￥ ?(-?[\d.]+)/.exec(text)?.[1], sent.ExpenseAmount ?? sent.ReimbursementAmount),
      amount('set off', /核销金额: ?￥ ?([\d.]+)/.exec(text)?.[1], sent.WriteOffAmount),
      amount('paid out', /企业应付: ?￥ ?(-?[\d.]+)/.exec(text)?.[1], sent.EnterprisePayAmount),
      loans.flatMap(no => settled.includes(loanOf(no)?.remark) ? [] : same('loan', settled, no)),
    ]
  },
}
