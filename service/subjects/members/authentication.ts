/*
 * Keeps one review status per member, which starts at 0 and becomes 2 with an accepted
 * application; a second application is then refused.
 */
import { getUserAuthenticationInfoApi, saveMemberRoleApplicationRecordApi } from '../../../src/common/endpoints/member/role'
import { answer, ok, refuse } from '../../machinery/answer'
import { memberPart } from './members'

const underReview = 2

/** Whether the member is recognised as a student or teacher. */
const authenticationOf = memberPart(() => ({ status: 0 }))

answer(getUserAuthenticationInfoApi, (_, { world, member }) =>
  ok({ isRoleVerification: true, status: authenticationOf(world, member).status }))

answer(saveMemberRoleApplicationRecordApi, ({ identificationCard }, { world, member }) => {
  if (authenticationOf(world, member).status === underReview) return refuse('您已经提交认证，请等待审核')
  // Checks only the form, 17 digits and then a digit or X; the number is not kept.
  if (!/^\d{17}[\dXx]$/.test(identificationCard)) return refuse('身份证号不正确，请核对后重新提交')
  authenticationOf(world, member).status = underReview
  return ok()
})
