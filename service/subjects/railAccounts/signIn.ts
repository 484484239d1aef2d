import {
  codeWanted,
  Get12306AccountList,
  Train12306TravelerLogin,
  Validate12306TravelerLogin,
  ValidateLastTrainOrderUserType,
} from '../../../src/common/endpoints/train/account12306'
import { answer, okFields, refuse } from '../../machinery/answer'
import { lastTripOf } from '../trainBooking/lastTrip'
import { type KnownAccount, objectionToCode, railAccountOf, railOf, railPassword, sendRailCode, signInToRail } from './accounts'

/** How every JPEG begins in base64. */
const isPhoto = (picture: string) => picture.startsWith('/9j/')

answer(Train12306TravelerLogin, ({ AccountName, AccountNo, AccountPwd, CaptchaCode, CaptchaPhone, FacePicture }, { world, member }) => {
  const rail = railOf(world, member)
  const known = rail.accounts.find(account => account.AccountNo === AccountNo)
  const account: KnownAccount = known ?? { AccountName: member.customer.CustomerName, AccountNo, Password: railPassword }
  // An account that is signed in can be verified without its password.
  if (!AccountPwd && !(CaptchaCode && AccountNo && rail.signedIn === AccountNo)) return refuse('登录信息已失效，请返回重新登录12306')
  if (AccountPwd && AccountPwd !== account.Password) return refuse('12306用户名或密码错误')
  if (account.refusal) return refuse(account.refusal)
  if (account.isChangeRebuy) return { ...refuse('该账号暂时无法使用，本单将由差旅专员代购'), fields: { IsChangeRebuy: 1 } }

  // The photo comes with the code of the step before it.
  const isCodeSpent = !!FacePicture && rail.codePassedFor === AccountNo
  if (CaptchaCode && !isCodeSpent) {
    const objection = objectionToCode(world, member, CaptchaCode, CaptchaPhone)
    if (objection) return refuse(objection)
    rail.codePassedFor = AccountNo
  }
  else if (!isCodeSpent && account.checks?.includes('code')) {
    sendRailCode(world, member)
    return { ...refuse('请用账号绑定的手机号发送短信666至12306，获取验证码', codeWanted), fields: { IsNeedPhone: true } }
  }
  if (account.checks?.includes('face') && !isPhoto(FacePicture ?? '')) return refuse(FacePicture ? '照片无法识别' : '该账号需要进行人脸核验')

  if (!known) rail.accounts.push(account)
  account.AccountName = AccountName || account.AccountName
  signInToRail(world, member, AccountNo)
  return okFields({ IsLogin: 1 })
})

answer(Validate12306TravelerLogin, ({ CaptchaCode, CaptchaPhone }, { world, member }) => {
  if (CaptchaCode) {
    const objection = objectionToCode(world, member, CaptchaCode, CaptchaPhone)
    if (objection) return refuse(objection)
    signInToRail(world, member, railAccountOf(world, member))
  }
  const AccountNo = railAccountOf(world, member)
  return AccountNo ? okFields({ AccountNo }) : refuse('请先登录12306账号')
})

answer(ValidateLastTrainOrderUserType, (_, { world, member }) => {
  if (!lastTripOf(world, member)?.isOwnAccount) return okFields({ TicketModeType: '3' })
  const AccountNo = railAccountOf(world, member)
  return { ...(!AccountNo && refuse('请先登录12306账号')), fields: { TicketModeType: '1', AccountNo } }
})

answer(Get12306AccountList, ({ Name, Page: { Index, Size }, GetTimes }, { world, member }) => {
  const found = railOf(world, member).accounts.filter(({ AccountName }) => AccountName.includes(Name))
  return okFields({
    AccountList: found.slice((Index - 1) * Size, Index * Size).map(({ checks, isChangeRebuy, refusal, ...account }) => account),
    PageInfo: { Index, Size, Amount: Math.ceil(found.length / Size) },
    GetTimes,
  })
})
