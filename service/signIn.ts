/*
 * Sends SMS codes and signs people in. A sign-in starts from a phone with its code, from a
 * platform's sign-on code, or from a back login token. The first two lead to all the accounts of a
 * user, the last to a single one.
 */
import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonEndpoints } from '../src/common/endpoints/common'
import { answerEverybody, ok, okFields, refuse } from './answer'
import { isPictureRead } from './pictureCode'

const signInCode = 1
const registrationCode = 2

answerEverybody(b2bEndpoints.SendVerificationCode, ({ phone, sendtype, Validate, ValidateCode }, { world }) => {
  // Only a registration may ask for a code with an unknown phone; it has to pass the picture check
  // instead.
  if (sendtype !== registrationCode && !world.members.knows(phone)) return refuse('该手机号未注册')
  if (sendtype === registrationCode && !isPictureRead(ValidateCode, Validate)) return refuse('图形验证码错误')
  return world.sms.sendCode(phone, sendtype) ? ok() : refuse('请输入正确的手机号')
})

answerEverybody(b2bEndpoints.Login, ({ phone = '', code = '', TmpAuthCode, EnterpriseId }, { world }) => {
  // A sign-on code takes precedence, and phone and code are then ignored. Either way the result is
  // the user to sign in, or something falsy.
  const user = TmpAuthCode ? world.signOnCodes.take(TmpAuthCode) : world.sms.takeCode(phone, signInCode, code) && phone
  if (!user) return refuse(TmpAuthCode ? '授权已失效，请重新打开' : '验证码错误或已失效', '2000')
  const isHeld = (account: { EnterpriseId: number }) => Number(account.EnterpriseId === EnterpriseId)
  // Puts the account of the enterprise asked for first: true counts as 1 and b - a sorts
  // downwards. Sorting is stable, so the others keep their order.
  return okFields({ Customers: world.members.signIn(user).sort((a, b) => isHeld(b) - isHeld(a)) })
})

answerEverybody(commonEndpoints.GetCustomerInfoByToken, ({ BackLoginToken }, { world }) => {
  const member = world.members.all.find(({ backLoginToken }) => backLoginToken === BackLoginToken)
  return member ? ok({ Customers: [world.members.openSession(member)] }) : refuse('登录链接已失效')
})
