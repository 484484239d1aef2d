import { row, same } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

const words = { 用户名: ['rail_ok', 'rail_sms'], 密码: ['rail1234'] }
const types = {
  中国居民身份证: 1, 护照: 2, 港澳居民来往内地通行证: 9, 台湾居民来往大陆通行证: 10, 港澳台居民居住证: 11, 外国人永久居留身份证: 12,
}

/** The member signs in to the railway, which sells tickets to none but its own passengers. */
export default {
  member: ['traveller', 'commuter'],
  open: ['/pages/train/login12306/login12306'],
  page: 'pages/train/login12306/login12306',
  submit: /^登录12306$/,
  patience: 20,
  sends: 'Train12306TravelerLogin',
  orders: 2,
  taps: [[5, /证件类型|同意/]],
  more: [fillsIn],
  words: (input, _phone, random) => random.of(words[input.closest('[data-row]')?.dataset.row] ?? [undefined]),
  compare: ({ rows }, sent) => [
    same('account', [rows.所属人, rows.用户名, rows.密码], [sent.AccountName, sent.AccountNo, sent.AccountPwd]),
    same('certificate', [types[rows.证件类型], rows.证件号码], [sent.IdentityType, sent.IdentityNo]),
    row('phone', rows.手机号, sent.CaptchaPhone),
    row('code', rows.验证码, sent.CaptchaCode),
  ].flat(),
}
