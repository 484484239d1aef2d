import { same } from '../compare.mjs'
import { inputsIn } from '../page.mjs'
import { fillsIn } from './payeeAccount.mjs'

const fields = [
  'CompanyName', 'CompanyTaxpayerId', 'Address', 'LegalPerson', 'ContactName', 'ContactPhone', 'VerifyCode', 'ContactEmail',
]

/** An enterprise applies to become a hotel group's client. */
export default {
  member: ['approver', 'treasurer'],
  open: ['/pages/home/huazhu/enterpriseRegister'],
  page: 'pages/home/huazhu/enterpriseRegister',
  submit: /^立即提交$/,
  patience: 40,
  sends: 'RegisterSupplierCompany',
  taps: [[5, /获取验证码|重新发送/], [3, /拍摄营业执照/]],
  more: [fillsIn],
  look: (_, page) => ({ typed: inputsIn(page).map(({ value }) => value) }),
  compare: ({ typed, pictures }, sent) => [
    same('fields', typed, fields.map(name => sent[name])),
    same('licence', pictures, sent.LicenseAttach),
  ].flat(),
}
