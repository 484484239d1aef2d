import { amount, same } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

/** The enterprise's account is topped up by a bank transfer, which the agency checks. */
export default {
  member: ['treasurer', 'consultant'],
  open: ['/pages/payment/bankTransfer/bankTransfer'],
  page: 'pages/payment/bankTransfer/bankTransfer',
  submit: /提交审核$/,
  more: [fillsIn],
  sends: 'RechargeOffline',
  compare: ({ fields }, sent) => [amount('sum', fields.充值金额, sent.RechargePrice), same('account', fields.您的账户, sent.Account)].flat(),
}
