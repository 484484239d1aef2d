import { same } from '../compare.mjs'
import { service } from '../phone.mjs'

export const typed = (page, label) => page?.querySelector(`input[aria-label=${label}]`)?.value
export const login = '/pages/loginAndRegister/login/login'
const numbers = ['13800000001', '13800000002', '13800000008', '13900000001', '1380000000', '']

/** Mostly his own number; sometimes a colleague's, or one that nobody has. */
export const numberFor = (phone, random) => random.is(0.75) ? phone.person.phone : random.of(numbers)
const kinds = [[/register\d|extension/, 2], [/resetPassword/, 3], [/./, 1]]

/** He has asked for one until it came, also where a picture had to be read first. */
function sentCode({ app, run, world }) {
  const { route, query } = app.kit.currentPage()
  const field = [...run.window.document.querySelectorAll('input[aria-label=手机号]')].at(-1)
  world.sms.sendCode(query.phone ?? field?.value ?? '', kinds.find(([pattern]) => pattern.test(route))[1])
  return world.sms.outbox[0]?.code ?? '1234'
}

export function wordsOf(input, phone, random) {
  const about = `${input.getAttribute('aria-label')} ${input.placeholder}`
  if (/图形验证码/.test(about)) {
    const pictures = [...phone.run.window.document.querySelectorAll('img')].map(picture => picture.getAttribute('src'))
    const src = pictures.find(address => /SecurityCode/.test(address))
    return src && random.is(0.9) ? service.textOfPicture(src.split('?v=')[1]) : 'ABCD'
  }
  if (/邀请人/.test(about)) return '13800000004'
  if (/手机/.test(about)) return numberFor(phone, random)
  if (/验证码/.test(about)) return random.is(0.15) ? '0000' : sentCode(phone)
}

/** A member signs in with a code. */
export default {
  isSignedOut: true,
  home: login,
  member: ['traveller', 'approver', 'consultant'],
  open: [],
  page: 'pages/loginAndRegister/login/login',
  submit: /^登录$/,
  words: wordsOf,
  sends: 'Customer/LoginV2',
  patience: 20,
  taps: [[8, /获取验证码|重新发送|同意协议/]],
  look: (_, page) => ({ typed: ['手机号', '验证码'].map(label => typed(page, label)) }),
  compare: ({ typed }, sent) => same('number and code', typed, [sent.phone, sent.code]),
  atEnd(hand) {
    const { calls, app, world } = hand.phone
    const last = calls.findLast(({ path, result }) => path.endsWith('LoginV2') && result?.fields?.Customers.length)
    const { MemberInfo, phone } = app.GetSettings()
    // Nobody is signed in who has left the page before the reply.
    const hasLeft = !MemberInfo && last?.pages.every(({ id }) => app.kit.pages.every(page => page.id !== id))
    if (!last || hasLeft || /lost/.test(last.fate) || last.fate === 'refused') return []
    const one = service.subject('members/members').membersOf(world).all.find(({ MemberId }) => MemberId === MemberInfo?.MemberId)
    return [...same('signed in', last.params.phone, one?.person.phone), ...same('stored number', last.params.phone, phone)]
  },
}
