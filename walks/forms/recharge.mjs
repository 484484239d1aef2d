import { amount, same } from '../compare.mjs'

const names = { 1: '支付宝', 2: '微信支付' }

/** The enterprise's account is topped up. */
export default {
  member: ['treasurer', 'consultant'],
  open: ['/pages/my2.0/recharge/index'],
  page: 'pages/my2.0/recharge/index',
  submit: /^确认支付$/,
  sends: 'GetPayInfoByPayType',
  but: /充值记录|银行转账/,
  taps: [[4, /^(\d+|其他)$/], [3, /支付/]],
  compare: ({ text, chosen }, sent) => [
    same('way to pay', chosen.充值方式?.split(' ')[0], names[sent.Type]),
    amount('sum', /充值金额 ￥ ?([\d.]+)/.exec(text)?.[1], sent.RechargePrice),
  ].flat(),
}
