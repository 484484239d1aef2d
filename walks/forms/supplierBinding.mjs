import { asListed, same } from '../compare.mjs'

const typed = (page, label) => page.querySelector(`input[aria-label=${label}]`)?.value

/** A membership at a supplier is bound, proved by a code that comes by SMS. */
export default {
  member: ['traveller', 'marketer', 'pointsSaver'],
  open: ['/pages/my/bindAccount/bindList', /^立即绑定$/],
  page: 'pages/my/bindAccount/bind',
  submit: /^绑定$/,
  patience: 20,
  sends: 'RegisterSupplierMember',
  taps: [[10, /发送验证码|重新发送|阅读并同意/]],
  look: (_, page) => ({ phone: typed(page, '手机号'), code: typed(page, '验证码') }),
  compare: ({ text, phone, code }, sent, context) => [
    asListed(text, context, 'SupplierType', sent.SupplierType, 'SupplierName'),
    same('phone', phone, sent.Phone),
    same('code', code, sent.VerifyCode),
  ].flat(),
}
