import { same } from '../compare.mjs'
import { typed } from './signIn.mjs'

/** Who follows the promotion recommends somebody, and leaves his number. */
export default {
  member: ['traveller', 'approver'],
  open: [random => `/pages/home/brovana${random.is(0.5) ? '?permissionType=admin' : ''}`],
  page: 'pages/home/brovana',
  submit: /立即领券$|^匿名推荐$/,
  patience: 20,
  orders: 3,
  sends: 'EnterpriseContactInfo',
  look: (_, page) => ({ typed: ['姓名', '手机号'].map(label => typed(page, label)) }),
  compare: ({ typed }, sent) => same('typed', typed.map(text => text.trim()), [sent.ContactName, sent.ContactMoblie]),
}
