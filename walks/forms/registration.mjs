import { same } from '../compare.mjs'
import { login, typed, wordsOf } from './signIn.mjs'

const folder = 'pages/loginAndRegister/register/'
const passwords = ['spring-26', '123', 'abcdef', 'x'.repeat(17), 'x'.repeat(16)]
const companies = ['松泉科技', '甲公司', 'A&B=1?x#y%20', '长'.repeat(80), '100%', '甲+乙', '"引"', '  ']

/** A new enterprise registers, with its first member. */
export default {
  isSignedOut: true,
  home: login,
  member: ['traveller'],
  open: [`/${folder}register1`],
  opener: {
    page: [`${folder}register1`, `${folder}register2`],
    submit: /^下一步/,
    onSubmit() {},
  },
  page: `${folder}register3`,
  submit: /^进入/,
  patience: 30,
  taps: [[8, /发送验证码|重新发送/]],
  words(input, phone, random) {
    const about = input.getAttribute('aria-label')
    if (/密码/.test(about)) return random.of(passwords)
    if (/企业名称/.test(about)) return random.of(companies)
    if (/真实姓名/.test(about)) return random.of(['宋泉', '陈一鸣', '名'.repeat(60)])
    if (/^手机号/.test(about)) return random.is(0.15) ? '13800000001' : random.of(['13900000001', '13900000002', '1390000000'])
    return wordsOf(input, phone, random)
  },
  sends: 'HouseKeeperRegister',
  look: (_, page) => ({ typed: [typed(page, '真实姓名'), typed(page, '新密码')] }),
  compare: ({ typed, form }, sent) => [
    same('name and password', [...typed, typed[1]], [sent.CustomerName, sent.password, sent.passwordA]),
    companies.includes(sent.CompanyName) ? [] : same('company', 'one of those typed', sent.CompanyName),
    same('first page', [form.query.companyName, form.query.phone], [sent.CompanyName, sent.phone]),
    same('inviter', form.query.inviterPhone, sent.InviterPhone),
  ].flat(),
}
