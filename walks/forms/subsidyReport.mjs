import { amount, same, stands } from '../compare.mjs'

/** A month's report for subsidies is sent for approval. */
export default {
  member: ['clerk'],
  open: ['/pages/bill/subsidy-v3/subsidy-list', /待提交 ￥|已驳回|已撤销/],
  page: 'pages/bill/subsidy-v3/journey-list',
  submit: /^(提交审批|重新提交)$/,
  sends: 'newTravelSubsidy/submitAudit',
  taps: [[3, /^删除/]],
  compare(shown, sent, { subject, world, member }) {
    const { reportsOf, termsOf, totalOf } = subject('subsidies/reports')
    const report = reportsOf(world, member).find(({ month }) => month === sent.subsidyMonth)
    const { discount } = termsOf(world, report)
    return [
      stands('month', shown, sent.subsidyMonth),
      same('share', discount, sent.disCount),
      amount('amount', /预估差补金额 ￥([\d.,]+)/.exec(shown.text)?.[1], totalOf(report.days, discount)),
    ].flat()
  },
}
