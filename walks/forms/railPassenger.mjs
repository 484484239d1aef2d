import { row } from '../compare.mjs'
import { fillsIn } from './payeeAccount.mjs'

/** Somebody is added to the passengers of a rail account. */
export default {
  member: ['traveller'],
  prepare: (subject, world, member) => subject('railAccounts/accounts').signInToRail(world, member),
  open: ['/pages/train/passengerEdit12306/passengerEdit12306'],
  page: 'pages/train/passengerEdit12306/passengerEdit12306',
  submit: /^保存并核验$/,
  patience: 15,
  sends: 'Maintain12306Passenger',
  taps: [[3, /证件类型|性别|有效期|出生|国家/]],
  more: [fillsIn],
  compare: ({ rows }, sent) => [
    row('name', rows.姓名, sent.PassengerName),
    row('number', rows.证件号码, sent.IdentityNo),
    row('phone', rows.大陆手机, sent.Phone),
    row('birthday', rows.出生日期, sent.Birthday),
    row('valid until', rows.有效期 ?? rows.证件有效期, sent.ExpiryDate),
  ].flat(),
}
