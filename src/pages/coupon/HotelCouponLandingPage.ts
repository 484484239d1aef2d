import { navigateTo, onLoad, pages, usePage } from '@/kit/page'
import { ReceiveManJianCoupons } from '@/common/endpoints/coupons/coupons'
import { inform } from '@/common/feedback'
import { temporaryCodeLogin } from '@/common/members/login'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/common/pageRequests'
import { byTemporaryCode, couponPage } from '@/mixins/coupons/chosenCoupon'
import { loadEdition } from '@/mixins/signIn/start'

const openCoupons = () => navigateTo(couponPage, { loginType: byTemporaryCode })

/** A partner's link signs its visitor in here and offers him hotel coupons. */
export function HotelCouponLandingPage() {
  const page = usePage()
  const { TmpAuthCode = '', CompanyLevle = '', PlatId = '' } = page.query
  const { submit } = submitMixin()
  /** The link's code has yet to say whose coupons these are. */
  let isWaiting = !!TmpAuthCode
  let signingIn: Promise<void> | undefined

  const signIn = () => signingIn ??= temporaryCodeLogin({ TmpAuthCode, type: byTemporaryCode })
    .then(() => {
      isWaiting = false
      void loadEdition()
    }, (refusal) => {
      isWaiting = refusal === null
      throw refusal
    })
    .finally(() => (signingIn = undefined))

  onLoad(() => {
    if (!TmpAuthCode) return
    const { TmpAuthCode: lastCode, MemberInfo } = GetSettings()
    if (TmpAuthCode !== lastCode) return signIn()
    isWaiting = false
    if (MemberInfo?.MemberId && MemberInfo.Token) openCoupons()
  })

  async function receive() {
    // Else the coupons would go to whoever was signed in before.
    if (isWaiting && !(await signIn().then(() => true, tellRefusal) && pages.includes(page))) return
    const params = { ExternalCompanyLevel: CompanyLevle, ProductType: 0, PlatId }
    let outcome = ''
    if (!await submit(async () => (outcome = (await $request({ apiName: ReceiveManJianCoupons, params })).Data.Msg))) return
    await inform(outcome)
    openCoupons()
  }

  return { receive }
}
