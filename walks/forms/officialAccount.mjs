import { pass } from '../clock.mjs'
import { same } from '../compare.mjs'
import { textOf } from '../page.mjs'
import { service } from '../phone.mjs'
import { login, typed, wordsOf } from './signIn.mjs'

const numbers = ['13800000001', '13800000002', '13800000031']
const accounts = () => service.subject('signIn/officialAccount')

/** A binding that ends on another page than it began is not on that page's list. */
let isListOld

/** A WeChat official account's visitor binds his accounts, signs in with one, and unbinds them. */
export default {
  isSignedOut: true,
  home: login,
  member: ['traveller', 'consultant'],
  open: [random => random.of([login, login, '/pages/loginAndRegister/wechatBind/index?pageType=2'])],
  page: 'pages/loginAndRegister/login/login',
  submit: /^绑定$/,
  words: (input, phone, random) => /^手机号/.test(input.getAttribute('aria-label')) ? random.of(numbers) : wordsOf(input, phone, random),
  taps: [[8, /获取验证码|重新发送|同意协议|解绑|^登录/]],
  orders: 3,
  isRepeatable: true,
  patience: 20,
  sends: 'wechatMp/bindMember',
  onCall({ path }) {
    if (/bindMember$|getMember-by-code$/i.test(path)) isListOld = path.endsWith('/bindMember')
  },
  onStart({ world, disk }) {
    isListOld = false
    Object.assign(disk, { environment: 'wechat_gzh', _wx_gzh_: JSON.stringify(accounts().weChatOf(world).visit('me')) })
  },
  look: (_, page) => ({ number: typed(page, '手机号') }),
  compare({ number }, { thirdBindUsers }, { world, subject }) {
    const { all } = subject('members/members').membersOf(world)
    const owners = thirdBindUsers.map(bound => all.find(({ MemberId }) => MemberId === bound.MemberId)?.person.phone)
    return same('whose accounts', number, [...new Set(owners)])
  },
  async atEnd(hand, world) {
    await pass(60_000)
    const bound = accounts().weChatOf(world).bound.get('me') ?? []
    const text = textOf(hand.layer().element)
    if (!hand.route().includes('wechatBind') || isListOld) return []
    if (/解绑成功|暂未绑定/.test(text)) return same('bound', 0, bound.length)
    if (!/当前(绑定|微信号)/.test(text)) return []
    const missing = bound.filter(({ enterprise }) => !text.includes(enterprise.index.EnterpriseName))
    return [same('is bound', true, bound.length > 0), same('missing on the page', '', missing.map(({ MemberId }) => MemberId))].flat()
  },
}
