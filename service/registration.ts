/*
 * Registers new enterprises and resets forgotten passwords, for people who are not signed in. Both
 * begin with a code sent by SMS, which is then taken with the phone and the kind it was sent for.
 * Registering makes a member together with an enterprise of its own. A reset takes two requests in
 * the same session: the first proves the code, the second sets the password.
 */
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import type { RegisterParams } from '../src/common/endpoints/b2b/customer'
import { answerEverybody, ok, okFields, refuse } from './answer'
import { isPictureRead } from './pictureCode'
import type { World } from './world'
import { editions, enterprise } from './world/enterprises'

/**
 * The kinds of code must match the sendtype that the app passes when it asks for a code; a code is
 * looked up by phone and kind.
 */
const registrationCode = 2
const resetCode = 3

const isPassword = (text: string) => /^.{6,16}$/.test(text)

answerEverybody(b2bEndpoints.CheckPhoneIsRegister, ({ phone }, { world }) => world.members.knows(phone) ? ok() : refuse('该手机号未注册'))

// ---- a new enterprise

answerEverybody(b2bEndpoints.SendTravelVerificationCode, ({ phone, sendtype, Validate, ValidateCode }, { world }) => {
  if (ValidateCode && !isPictureRead(ValidateCode, Validate)) return refuse('图形验证码错误')
  return world.sms.sendCode(phone, sendtype) ? ok() : refuse('请输入正确的手机号码')
})

/** Why somebody cannot register; nothing when he can. */
function objection({ phone, code }: RegisterParams, world: World) {
  // The phone is looked up first, so a known one is refused without its code being taken.
  if (world.members.knows(phone)) return refuse('该手机号已注册，请直接登录')
  if (!world.sms.takeCode(phone, registrationCode, code)) return refuse('验证码错误或已失效')
}

function register({ phone, CustomerName, CompanyName }: RegisterParams, edition: keyof typeof editions, world: World) {
  // The enterprise's number follows from the count of members: with 12 members it is 2013. The
  // numbers stay distinct only while that count grows with each registration.
  return world.members.register(phone, CustomerName, enterprise(2001 + world.members.all.length, CompanyName, { edition }))
}

answerEverybody(b2bEndpoints.HouseKeeperRegister, (params, { world }) => {
  // Comes before the code is taken, so that somebody with a password of the wrong length can
  // correct it and send the same code again.
  if (!isPassword(params.password)) return refuse('密码长度必须在6-16位中')
  const refusal = objection(params, world)
  if (refusal) return refusal
  // The id is compared as text, so a number and a string count as the same. Any id but veldra's
  // leads to korbin.
  const { MemberId, Token, customer } = register(params, String(params.AgentPlatId) === editions.veldra.agentPlatId ? 'veldra' : 'korbin', world)
  world.passwords.set(params.phone, params.password)
  return okFields({ MemberId, Token, IsApprover: customer.IsApprover, IsTripManage: customer.IsManage })
})

// This way in asks for no password and returns no token, so the new member still has to sign in.
answerEverybody(b2bEndpoints.HouseKeeperRegisterH5, (params, { world }) => {
  const refusal = objection(params, world)
  if (refusal) return refusal
  register(params, 'korbin', world)
  return ok()
})

// ---- a forgotten password

/** A code that was right stays so for the app that knows it: its user may go back a step. */
answerEverybody(b2bEndpoints.ForgetPasswordCheck, ({ phone, code }, { world: { sms, passwords }, sessionId }) => {
  // Must come before takeCode: a repeated check then succeeds by what the session was allowed
  // earlier, without taking the code a second time.
  if (passwords.mayReset(sessionId, phone, code)) return ok()
  if (!sms.takeCode(phone, resetCode, code)) return refuse('验证码错误或已失效')
  passwords.allowReset(sessionId, phone, code)
  return ok()
})

answerEverybody(b2bEndpoints.ForgetPasswordSetPassword, ({ phone, code, Password }, { world, sessionId }) => {
  // Holds only after ForgetPasswordCheck has succeeded in this session with the same phone and
  // code.
  if (!world.passwords.mayReset(sessionId, phone, code)) return refuse('请先验证手机号')
  if (!isPassword(Password)) return refuse('密码长度必须在6-16位中')
  world.passwords.set(phone, Password)
  return ok()
})
