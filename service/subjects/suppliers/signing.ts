import type { Banner } from '../../../src/common/endpoints/home/notices'
import { RegisterSupplierCompany } from '../../../src/common/endpoints/member/suppliers'
import { answer, ok, refuse } from '../../machinery/answer'
import { type World, worldPart } from '../../machinery/world'
import type { Enterprise } from '../members/enterprises'
import type { Member } from '../members/members'

/** The enterprises that have applied to become Huazhu's clients. */
const applicantsOf = worldPart(() => new Set<Enterprise>())

function objectionToSigning(world: World, { enterprise, customer }: Member) {
  if (applicantsOf(world).has(enterprise)) return '签约申请已提交，请等待审核'
  if (!customer.IsManage) return '请联系企业管理员签约华住商旅'
}

export function signingBanner(world: World, member: Member): Banner {
  const BannerTip = objectionToSigning(world, member)
  return { BannerId: 10, BannerUrl: '', Type: 'huazhubanner_company', IsShow: true, IsCanOperation: !BannerTip, BannerTip }
}

answer(RegisterSupplierCompany, ({ ContactPhone, VerifyType, VerifyCode, LicenseAttach }, { world, member }) => {
  const objection = objectionToSigning(world, member)
  if (objection) return refuse(objection)
  if (!LicenseAttach) return refuse('缺少营业执照')
  if (!world.sms.takeCode(ContactPhone, VerifyType, VerifyCode)) return refuse('验证码错误或已失效')
  applicantsOf(world).add(member.enterprise)
  return ok()
})
