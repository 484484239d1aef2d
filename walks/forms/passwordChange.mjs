import { same } from '../compare.mjs'
import { pass } from '../clock.mjs'
import { service } from '../phone.mjs'
import { wordsOf } from './signIn.mjs'

let next = 'spring-26'
const passwords = ['spring-26', 'abcdef', '12345', 'x'.repeat(18)]

/** A member changes his password, and signs in again. */
export default {
  member: ['traveller', 'approver', 'consultant'],
  open: ['/pages/my/modifyPsd/modifyPsd'],
  page: 'pages/my/modifyPsd/modifyPsd',
  submit: /^提交$/,
  patience: 20,
  onStart: () => void (next = 'spring-26'),
  words(input, phone, random) {
    const about = `${input.placeholder} ${input.getAttribute('aria-label')}`
    if (/旧密码/.test(about)) return random.is(0.85) ? '123456' : 'wrong1'
    if (/密码|字母/.test(about)) return random.is(0.85) ? next : random.of(passwords)
    return wordsOf(input, phone, random)
  },
  sends: 'EditPassword',
  compare: ({ fields }, sent) => same('passwords', [fields.旧密码, fields.新密码, fields.确认密码], [sent.passwordo, sent.password, sent.password]),
  async atEnd(hand) {
    if (hand.layer().kind === 'dialog') await hand.tap(hand.find(/./))
    await pass(3000)
    const { calls, app, world } = hand.phone
    const last = calls.findLast(({ path, result }) => path.endsWith('EditPassword') && result)
    if (!last || /lost|refused/.test(last.fate)) return []
    const { phone } = last.member.person
    const isChanged = service.subject('signIn/passwords').passwordsOf(world).isRight(phone, last.params.password)
    return isChanged ? same('still signed in', '', app.GetSettings().MemberInfo?.MemberId) : []
  },
}
