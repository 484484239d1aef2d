import { SendVerificationCode } from '../../../src/common/endpoints/signIn/codes'
import { GetCustomerInfoByToken, Login } from '../../../src/common/endpoints/signIn/login'
import { answerEverybody, ok, okFields, refuse } from '../../machinery/answer'
import { appAddress, deskLinks } from '../../machinery/deskLinks'
import { route, svgReply } from '../../machinery/routes'
import { codePicture, isPictureRead } from '../../pictures/pictureCode'
import { membersOf } from '../members/members'
import { signOnCodesOf } from './signOnCodes'

const signInCode = 1
const registrationCode = 2
/** A supplier's membership and a new mobile number need not be known here either. */
const codesForAnybody = [registrationCode, 5, 8]

answerEverybody(SendVerificationCode, ({ phone, sendtype, Validate, ValidateCode }, { world }) => {
  if (!codesForAnybody.includes(sendtype) && !membersOf(world).knows(phone)) return refuse('该手机号未注册')
  if (sendtype === registrationCode && !isPictureRead(ValidateCode, Validate)) return refuse('图形验证码错误')
  return world.sms.sendCode(phone, sendtype) ? ok() : refuse('请输入正确的手机号')
})

answerEverybody(Login, ({ type, phone = '', code = '', TmpAuthCode, EnterpriseId }, { world }) => {
  const user = TmpAuthCode ? signOnCodesOf(world).take(TmpAuthCode, type) : world.sms.takeCode(phone, signInCode, code) && phone
  if (!user) return refuse(TmpAuthCode ? '授权已失效，请重新打开' : '验证码错误或已失效', '2000')
  const isHeld = (account: { EnterpriseId: number }) => Number(account.EnterpriseId === EnterpriseId)
  return okFields({ Customers: membersOf(world).signIn(user).sort((a, b) => isHeld(b) - isHeld(a)) })
})

answerEverybody(GetCustomerInfoByToken, ({ BackLoginToken }, { world }) => {
  const member = membersOf(world).all.find(({ backLoginToken }) => backLoginToken === BackLoginToken)
  if (!member) return refuse('登录链接已失效')
  const { MemberId, Token } = membersOf(world).openSession(member)
  return ok({ Customers: [{ MemberId, Token }] })
})

route('GET', '/norvant/b2b/File/SecurityCode', ({ req }) => svgReply(codePicture(req.query('v'))))

deskLinks('Second enterprises', (world) => {
  const { all } = membersOf(world)
  return all.filter(({ person }, place) => person === all[place - 1]?.person).map(({ person, enterprise, backLoginToken }) => ({
    title: `${person.name} · ${enterprise.index.EnterpriseName}`,
    address: appAddress('/pages/index2.0/start', { backlogintoken: backLoginToken }),
  }))
})
