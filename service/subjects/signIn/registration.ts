import { SendTravelVerificationCode } from '../../../src/common/endpoints/signIn/codes'
import { ForgetPasswordCheck, ForgetPasswordSetPassword } from '../../../src/common/endpoints/signIn/password'
import {
  CheckPhoneIsRegister,
  HouseKeeperRegister,
  HouseKeeperRegisterH5,
  type RegisterParams,
} from '../../../src/common/endpoints/signIn/register'
import { answerEverybody, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { isPictureRead } from '../../pictures/pictureCode'
import { editions, enterprise } from '../members/enterprises'
import { membersOf } from '../members/members'
import { passwordsOf } from './passwords'

const registrationCode = 2
const resetCode = 3

const isPassword = (text: string) => /^.{6,16}$/.test(text)

answerEverybody(CheckPhoneIsRegister, ({ phone }, { world }) => membersOf(world).knows(phone) ? ok() : refuse('该手机号未注册'))

// ---- a new enterprise

answerEverybody(SendTravelVerificationCode, ({ phone, sendtype, Validate, ValidateCode }, { world }) => {
  if (ValidateCode && !isPictureRead(ValidateCode, Validate)) return refuse('图形验证码错误')
  return world.sms.sendCode(phone, sendtype) ? ok() : refuse('请输入正确的手机号码')
})

/** The refusal for a registration, or undefined if it may go ahead. */
function objection({ phone, code }: RegisterParams, world: World) {
  if (membersOf(world).knows(phone)) return refuse('该手机号已注册，请直接登录')
  if (!world.sms.takeCode(phone, registrationCode, code)) return refuse('验证码错误或已失效')
}

function register({ phone, CustomerName, CompanyName }: RegisterParams, edition: keyof typeof editions, world: World) {
  return membersOf(world).register(phone, CustomerName, enterprise(2001 + membersOf(world).all.length, CompanyName, { edition }))
}

answerEverybody(HouseKeeperRegister, (params, { world }) => {
  if (!isPassword(params.password)) return refuse('密码长度必须在6-16位中')
  const refusal = objection(params, world)
  if (refusal) return refusal
  const edition = String(params.AgentPlatId) === editions.veldra.agentPlatId ? 'veldra' : 'korbin'
  const { MemberId, Token, customer } = register(params, edition, world)
  passwordsOf(world).set(params.phone, params.password)
  return okFields({ MemberId, Token, IsApprover: customer.IsApprover, IsTripManage: customer.IsManage })
})

answerEverybody(HouseKeeperRegisterH5, (params, { world }) => {
  const refusal = objection(params, world)
  if (refusal) return refusal
  register(params, 'korbin', world)
  return ok()
})

// ---- a forgotten password

/** A checked code stays valid for the same run of the app, because the user may go back a step and send it again. */
answerEverybody(ForgetPasswordCheck, ({ phone, code }, { world, sessionId }) => {
  const passwords = passwordsOf(world)
  if (passwords.mayReset(sessionId, phone, code)) return ok()
  if (!world.sms.takeCode(phone, resetCode, code)) return refuse('验证码错误或已失效')
  passwords.allowReset(sessionId, phone, code)
  return ok()
})

answerEverybody(ForgetPasswordSetPassword, ({ phone, code, Password }, { world, sessionId }) => {
  if (!passwordsOf(world).mayReset(sessionId, phone, code)) return refuse('请先验证手机号')
  if (!isPassword(Password)) return refuse('密码长度必须在6-16位中')
  passwordsOf(world).set(phone, Password)
  return ok()
})
