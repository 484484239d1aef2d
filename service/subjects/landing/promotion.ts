import { AddDingEnterpriseRefereeInfo, UpdateEnterpriseContactInfo } from '../../../src/common/endpoints/enterprise/config'
import { answer, ok, refuse } from '../../machinery/answer'
import { memberPart } from '../members/members'

const referralOf = memberPart(() => ({ hasRecommended: false, hasCoupon: false }))

answer(UpdateEnterpriseContactInfo, ({ ContactName, ContactMoblie }, { world, member }) => {
  if (!ContactName || !ContactMoblie) return refuse('请填写联系人和手机号')
  referralOf(world, member).hasRecommended = true
  return ok()
})

answer(AddDingEnterpriseRefereeInfo, (_, { world, member }) => {
  const referral = referralOf(world, member)
  if (!referral.hasRecommended) return refuse('请先完成推荐')
  if (referral.hasCoupon) return refuse('您已领取过优惠券')
  referral.hasCoupon = true
  return ok()
})
