import { amount, same } from '../compare.mjs'

/** An approver changes what a day of a month's report brings. */
export default {
  member: ['bookkeeper'],
  open: ['/pages/approve/index/index', /差补报备表/, /^编辑$/],
  page: 'pages/bill/subsidy-v3/subsidy-detail',
  popup: /修改金额/,
  submit: /^确认$/,
  patience: 10,
  sends: 'updateDayByApprover',
  but: /^(关闭|取消|通过|驳回)$/,
  look: (_, page) => ({ typed: [...page.querySelectorAll('input, textarea')].map(({ value }) => value) }),
  compare: ({ typed, text }, sent) => [
    amount('amount', typed[0], sent.subsidyAmount),
    same('reason', typed[1], sent.modifyReason),
    amount('amount before', /原补贴金额 ￥ ?([\d.]+)/.exec(text)?.[1], sent.originSubsidyAmount),
  ].flat(),
}
