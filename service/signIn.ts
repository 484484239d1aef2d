import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonEndpoints } from '../src/common/endpoints/common'
import { answerEverybody, ok, okFields, refuse } from './answer'
import { accountOf } from './world/members'

const signInCode = 1

answerEverybody(b2bEndpoints.SendVerificationCode, ({ phone, sendtype }, { world }) => {
  if (!/^1\d{10}$/.test(phone)) return refuse('请输入正确的手机号')
  if (sendtype === signInCode && !world.members.all.some(({ person }) => person.phone === phone)) return refuse('该手机号未注册')
  world.sms.sendCode(phone, sendtype)
  return ok()
})

answerEverybody(b2bEndpoints.Login, ({ phone = '', code = '' }, { world }) => {
  if (!world.sms.takeCode(phone, signInCode, code)) return refuse('验证码错误或已失效', '2000')
  return okFields({ Customers: world.members.signIn(phone) })
})

answerEverybody(commonEndpoints.GetCustomerInfoByToken, ({ BackLoginToken }, { world }) => {
  const member = world.members.all.find(({ backLoginToken }) => backLoginToken === BackLoginToken)
  return member ? ok({ Customers: [accountOf(member)] }) : refuse('登录链接已失效')
})
