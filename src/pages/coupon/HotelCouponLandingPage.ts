import { navigateTo, onLoad, pages, usePage } from '@/kit/page'
import { ReceiveManJianCoupons } from '@/common/endpoints/coupons/coupons'
import { Confirm } from '@/common/feedback'
import { temporaryCodeLogin } from '@/common/members/login'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/common/pageRequests'
import { byTemporaryCode, couponPage } from '@/mixins/coupons/chosenCoupon'

const openCoupons = () => navigateTo(couponPage, { loginType: byTemporaryCode })

/** A partner's link signs its visitor in here and offers him hotel coupons. */
export function HotelCouponLandingPage() {
  const page = usePage()
  const { TmpAuthCode = '', CompanyLevle = '', PlatId = '' } = page.query
  const { submit } = submitMixin()
  /** While the link's sign-in runs: whether it succeeds. */
  let signingIn: Promise<boolean> | undefined

  onLoad(() => {
    if (!TmpAuthCode) return
    const { TmpAuthCode: lastCode, MemberInfo } = GetSettings()
    if (TmpAuthCode === lastCode) return MemberInfo?.MemberId && MemberInfo.Token && openCoupons()
    const login = temporaryCodeLogin({ TmpAuthCode, type: byTemporaryCode }).finally(() => (signingIn = undefined))
    signingIn = login.then(() => true, () => false)
    return login
  })

  async function receive() {
    // Else the coupons would go to whoever was signed in before.
    if (signingIn && !(await signingIn && pages.includes(page))) return
    const params = { ExternalCompanyLevel: CompanyLevle, ProductType: 0, PlatId }
    let outcome = ''
    if (!await submit(async () => (outcome = (await $request({ apiName: ReceiveManJianCoupons, params })).Data.Msg))) return
    await Confirm('提示', outcome, '知道了')
    openCoupons()
  }

  return { receive }
}
