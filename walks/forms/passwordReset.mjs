import { same } from '../compare.mjs'
import { service } from '../phone.mjs'
import { login, typed, wordsOf } from './signIn.mjs'

const folder = 'pages/loginAndRegister/resetPassword/'
const passwords = ['spring-26', '123', 'abcdef', '密码密码密码', 'x'.repeat(17), 'x'.repeat(16), ' 12345 ']

/** Who has forgotten his password sets a new one. */
export default {
  isSignedOut: true,
  home: login,
  member: ['traveller', 'approver', 'consultant'],
  open: [`/${folder}resetPassword1`],
  opener: {
    page: [`${folder}resetPassword1`, `${folder}resetPassword2`],
    submit: /^下一步/,
    onSubmit() {},
  },
  page: `${folder}resetPassword3`,
  submit: /^重置密码$/,
  patience: 30,
  taps: [[3, /重新发送/]],
  words: (input, phone, random) => /密码/.test(input.getAttribute('aria-label')) ? random.of(passwords) : wordsOf(input, phone, random),
  sends: 'ForgetPasswordSetPassword',
  look: (_, page) => ({ password: typed(page, '新密码') }),
  compare: ({ password, form }, sent) => [
    same('password', [password, password], [sent.Password, sent.PasswordA]),
    same('number of the page', form.query.phone, sent.phone),
  ].flat(),
  atEnd(hand) {
    const [last, ...others] = hand.phone.calls.filter(({ path, result }) => path.endsWith('ForgetPasswordSetPassword') && result)
    // Of two on their way at once, either may come last.
    if (!last || others.length) return []
    const isSet = service.subject('signIn/passwords').passwordsOf(hand.phone.world).isRight(last.params.phone, last.params.Password)
    return last.fate === 'refused' || last.result?.Code > '0000' || last.result?.code ? [] : same('is set', true, isSet)
  },
}
