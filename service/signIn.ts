import { b2bEndpoints } from '../src/common/endpoints/b2b'
import { commonEndpoints } from '../src/common/endpoints/common'
import { checkPhone } from '../src/common/utils/text'
import { answerEverybody, ok, okFields, refuse } from './answer'
import { isPictureRead } from './pictureCode'

const signInCode = 1
const registrationCode = 2

answerEverybody(b2bEndpoints.SendVerificationCode, ({ phone, sendtype, Validate, ValidateCode }, { world }) => {
  if (!checkPhone(phone)) return refuse('请输入正确的手机号')
  if (sendtype !== registrationCode && !world.members.knows(phone)) return refuse('该手机号未注册')
  if (sendtype === registrationCode && !isPictureRead(ValidateCode, Validate)) return refuse('图形验证码错误')
  world.sms.sendCode(phone, sendtype)
  return ok()
})

answerEverybody(b2bEndpoints.Login, ({ phone = '', code = '' }, { world }) => {
  if (!world.sms.takeCode(phone, signInCode, code)) return refuse('验证码错误或已失效', '2000')
  return okFields({ Customers: world.members.signIn(phone) })
})

answerEverybody(commonEndpoints.GetCustomerInfoByToken, ({ BackLoginToken }, { world }) => {
  const member = world.members.all.find(({ backLoginToken }) => backLoginToken === BackLoginToken)
  return member ? ok({ Customers: [world.members.openSession(member)] }) : refuse('登录链接已失效')
})
