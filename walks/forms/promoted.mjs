import { same } from '../compare.mjs'
import { login, typed } from './signIn.mjs'

/** A promoter's link makes a client. */
export default {
  isSignedOut: true,
  home: login,
  member: ['traveller'],
  open: ['/pages/extension/register?code=P88'],
  page: 'pages/extension/register',
  submit: /^提交$/,
  patience: 30,
  taps: [[8, /获取验证码|重新发送/]],
  words(input, phone, random) {
    const about = input.getAttribute('aria-label')
    if (/^姓名/.test(about)) return random.of(['宋泉', '陈一鸣', '名'.repeat(60)])
    if (/^手机号/.test(about)) return random.is(0.15) ? '13800000001' : random.of(['13900000001', '13900000002', '1390000000'])
  },
  sends: 'HouseKeeperRegisterH5',
  look: (_, page) => ({ typed: ['姓名', '手机号', '短信验证码'].map(label => typed(page, label)) }),
  compare: ({ typed }, sent) => same('typed', [...typed, 'P88'], [sent.CustomerName, sent.phone, sent.code, sent.ExtensionCode]),
}
