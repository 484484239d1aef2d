import { computed } from 'vue'
import { currentPage, navigateTo } from '@/kit/page'
import { getCurrentWebsiteUrl } from '@/common/addresses'
import { setIsTravelBussiness } from '@/common/members/bookingPermission'
import { GetPartnerLoginUrl } from '@/common/endpoints/home/partners'
import { WaimaiPresave } from '@/common/endpoints/meals/takeout'
import { type BonuspointsSummary, queryBonuspointsSummaryApi } from '@/common/endpoints/points/points'
import { Confirm, HideLoading, Loading, Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $api, $request, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'

/** The member's points, and the ways to spend them. */
export function integralSummaryMixin() {
  const summary = knownMixin<BonuspointsSummary>(async () => {
    const reply = await $api({ apiName: queryBonuspointsSummaryApi, params: { ownerType: 0 }, config: { notHideLoading: true } })
    if (!GetResultState(reply)) throw reply
    changeSettings({ BonuspointsSummary: reply.data ?? {} })
    return reply.data ?? {}
  })
  const totalIntegral = computed(() => summary.value?.balancePoints ?? 0)

  /** Before anybody is refused for a lack of points. True when the page is still in front. */
  async function waitForSummary() {
    const opener = currentPage()
    Loading()
    await summary.load()
    HideLoading()
    if (summary.failure) throw { Msg: summary.failure }
    return currentPage() === opener
  }

  /** Shows the cached summary while a new one loads. */
  function getHistoryIntegralSummary() {
    const { BonuspointsSummary } = GetSettings()
    if (BonuspointsSummary) summary.value = BonuspointsSummary
  }

  async function toTakeOut() {
    await openPartner(async () => {
      const { data } = await $request({
        apiName: WaimaiPresave,
        params: { PayDomain: getCurrentWebsiteUrl(), IsUseBonusPointsPay: true, IsTravelBussiness: 0 },
      })
      setIsTravelBussiness(-1, 0)
      return data.url
    }, true)
  }

  /** Whether there are enough points for a private ride; if not, the member is told. */
  function checkPointsForRide() {
    getHistoryIntegralSummary()
    const { BonusPointsUseCarLimited: limit = 0 } = GetSettings()
    const isEnough = totalIntegral.value > 0 && totalIntegral.value >= limit
    if (!isEnough) void Confirm('提示', `您的可使用积分低于${limit}，无法因私用车。`, '知道了')
    return isEnough
  }

  /** A private ride, paid with points unless `isPlain`. */
  async function toUseCar(isPlain = false) {
    if (!GetSettings().BonuspointsSummary && !await waitForSummary()) return
    if (!checkPointsForRide()) return
    setIsTravelBussiness(-1, 0)
    changeSettings({ carTabType: 2 })
    navigateTo('/pages/car/index/index', { ispoint: isPlain ? undefined : 1 })
  }

  async function toShoppingMall() {
    const { IsOpenBounusMall, webSiteUrl = '' } = GetSettings()
    if (!IsOpenBounusMall) return
    await openPartner(async () => {
      const { Data } = await $request({
        apiName: GetPartnerLoginUrl,
        params: { ProductType: productTypeConfig.mall, BackUrl: `${webSiteUrl}/hybrid/html/onlinepay.html`, BonusPointsExchangeType: 1 },
      })
      return Data
    })
  }

  return {
    summary,
    totalIntegral,
    /** Earned with private bookings, and with business orders. */
    personalTotalIntegral: computed(() => summary.value?.personalTotalPoints ?? 0),
    businessTotalIntegral: computed(() => summary.value?.businessorderTotalPoints ?? 0),
    willEffectivePoint: computed(() => summary.value?.willEffectivePoint ?? 0),
    resetIntegralSummary: summary.forget,
    getIntegralSummary: summary.load,
    getHistoryIntegralSummary,
    waitForSummary,
    checkPointsForRide,
    toTakeOut,
    toUseCar,
    toShoppingMall,
  }
}

/** Opens a partner's site in the app, at the address that the service gives. */
async function openPartner(signIn: () => Promise<string>, isAtMealPartner = false) {
  const opener = currentPage()
  Loading()
  try {
    const webUrl = await signIn()
    if (currentPage() !== opener) return void (isAtMealPartner && Toast('您已离开页面，外卖尚未下单'))
    changeSettings({ webUrl, isAtMealPartner })
    navigateTo('/components/commonWebView/index', { types: 10 })
  }
  finally {
    HideLoading()
  }
}
