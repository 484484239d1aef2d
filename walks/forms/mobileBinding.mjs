import { same } from '../compare.mjs'

/** A new mobile number is bound to the account, for good. */
export default {
  member: ['traveller', 'pointsSaver'],
  open: ['/pages/my/modifyMobileNumber/index'],
  page: 'pages/my/modifyMobileNumber/index',
  submit: /^绑定$/,
  patience: 20,
  sends: 'BindingCustomerMobile',
  taps: [[10, /发送验证码|重新发送/]],
  look: (_, page) => ({ typed: ['手机号', '验证码'].map(label => page.querySelector(`input[aria-label=${label}]`)?.value) }),
  compare: ({ typed }, sent) => same('number and code', typed, [sent.Mobile, sent.Code]),
}
