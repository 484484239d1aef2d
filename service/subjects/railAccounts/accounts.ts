import type { Dayjs } from 'dayjs'
import type { RailAccount } from '../../../src/common/endpoints/train/account12306'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'

/** Of every made-up account. A name that is not listed signs in with it too, and is listed from then on. */
export const railPassword = 'rail1234'

export interface KnownAccount extends RailAccount {
  /** What the railway wants beyond the password, in this order. */
  checks?: ('code' | 'face')[]
  isChangeRebuy?: boolean
  refusal?: string
}

const cases: Omit<KnownAccount, 'Password'>[] = [
  { AccountName: '陈一鸣', AccountNo: 'rail_ok' },
  { AccountName: '林晓', AccountNo: 'rail_sms', checks: ['code'] },
  { AccountName: '顾远', AccountNo: 'rail_face', checks: ['face'] },
  { AccountName: '沈青', AccountNo: 'rail_both', checks: ['code', 'face'] },
  { AccountName: '孙悦', AccountNo: 'rail_rebuy', isChangeRebuy: true },
  { AccountName: '马骁', AccountNo: 'rail_locked', refusal: '该12306账号已被锁定，请前往12306解锁后再试' },
  ...'张敏 张晶晶 韩雪 罗一舟 冯佳 蒋文 杨帆 朱丽'.split(' ').map((AccountName, index) => ({ AccountName, AccountNo: `rail_${index + 1}` })),
]

export const railOf = memberPart(() => ({
  accounts: cases.map((account, index): KnownAccount =>
    ({ ...account, Password: railPassword, IdentityType: 1, IdentityNo: `3101041988061200${10 + index}` })),
  signedIn: undefined as string | undefined,
  /** The account whose code has been accepted in the sign-in under way. */
  codePassedFor: undefined as string | undefined,
  codeSentAt: undefined as Dayjs | undefined,
  /** How many codes he has entered correctly. */
  verifications: 0,
}))

/** The name of the account that is signed in for the member; none at the start. */
export const railAccountOf = (world: World, member: Member) => railOf(world, member).signedIn

export function signInToRail(world: World, member: Member, AccountNo = 'rail_ok') {
  Object.assign(railOf(world, member), { signedIn: AccountNo, codePassedFor: undefined })
}

/** Names the sender in the desk's outbox. */
const fromRailway = 12306

/** The railway's code appears in the outbox, as if the member had texted for it. One that is still fresh stays. */
export function sendRailCode(world: World, member: Member) {
  const rail = railOf(world, member)
  if (rail.codeSentAt?.add(4, 'minute').isAfter(world.clock.now())) return
  world.sms.sendCode(member.person.phone, fromRailway)
  rail.codeSentAt = world.clock.now()
}

/** Uses the code up, or says what is wrong with it. */
export function objectionToCode(world: World, member: Member, code: string, phone?: string) {
  const rail = railOf(world, member)
  if (phone && phone !== member.person.phone) return '该手机号与12306账号绑定的手机号不一致'
  if (!world.sms.takeCode(member.person.phone, fromRailway, code)) {
    sendRailCode(world, member)
    return '验证码错误或已过期，请重新输入'
  }
  rail.codeSentAt = undefined
  rail.verifications++
}
