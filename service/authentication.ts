import { getUserAuthenticationInfoApi, saveMemberRoleApplicationRecordApi } from '../src/common/endpoints/member'
import { answer, ok, refuse } from './answer'

const underReview = 2

answer(getUserAuthenticationInfoApi, (_, { member }) => ok({ isRoleVerification: true, status: member.authenticationStatus }))

answer(saveMemberRoleApplicationRecordApi, ({ identificationCard }, { member }) => {
  if (member.authenticationStatus === underReview) return refuse('您已经提交认证，请等待审核')
  if (!/^\d{17}[\dXx]$/.test(identificationCard)) return refuse('身份证号不正确，请核对后重新提交')
  member.authenticationStatus = underReview
  return ok()
})
