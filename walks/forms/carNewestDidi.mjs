import { ride } from '../compare.mjs'
import own from './carLineDidi.mjs'
import newest from './carNewest.mjs'

/** The newest car page's tab for a car of DiDi's. */
export default {
  ...own,
  prepare(subject, world, member) {
    own.prepare(subject, world, member)
    // DiDi's cars have a tab of their own.
    member.enterprise.configs[187] = '1'
  },
  member: ['pointsSaver', 'rider', 'clerk'],
  open: [...newest.open, /^滴滴打车/],
  page: newest.page,
  submit: /^开始打车$/,
  but: /^极速打车|清空/,
  taps: [[4, /用车制度|出差申请|部门|成本中心|项目中心/], [2, /因私|因公/]],
  compare(shown, sent, context) {
    // The last phone that he used comes with the booking information.
    const rows = { ...shown.rows, 用车场景: shown.rows.用车制度, 手机号码: shown.rows.手机号码 || sent.ContacterInfo.Phone }
    return ride({ ...shown, rows }, sent, context)
  },
}
