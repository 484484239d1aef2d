import { computed, reactive, toRefs } from 'vue'
import { emitEvent } from '@/kit/events'
import { currentPage, onShow, reLaunch, usePage } from '@/kit/page'
import { couponStatus, GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { getCashbackBalanceApi } from '@/common/endpoints/payment/cashback'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { $api, askForMember, GetResultState } from '@/common/request'
import { GetSettings, shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { menuOf, moduleKeys } from '@/mixins/my/entries'
import { myPageMixin } from '@/mixins/my/myPage'
import { integralSummaryMixin } from '@/mixins/points/integralSummary'

const platformsWithoutFeedback = [1080, 1081, 1082]
const platformWithRecharge = 1083

/** The tab "我的" of an enterprise with points. */
export function MyPageV2() {
  const page = usePage()
  const store = useCommonStore()
  const points = integralSummaryMixin()
  const state = reactive({ couponCount: 0, cashbackSummary: 0 })
  let latest = 0

  const my = myPageMixin({
    isNewest: true,
    loadFigures() {
      points.getIntegralSummary()
      const run = ++latest
      return Promise.all([getCouponCount(run), getCashbackSummary(run)])
    },
    resetFigures() {
      points.resetIntegralSummary()
      Object.assign(state, { couponCount: 0, cashbackSummary: 0 })
    },
  })

  async function getCouponCount(run: number) {
    const [business = 0, personal = 0] = await Promise.all([1, 0].map(async (IsTravelBussiness) => {
      const search = { IsTravelBussiness, ProductType: 0, Status: couponStatus.usable, Page: { Index: 1, Size: 5 } }
      const reply = await askForMember(GetMyCouponList, search)
      return GetResultState(reply) ? reply!.Data?.PageInfo?.RowNums : 0
    }))
    if (run === latest) state.couponCount = business + personal
  }

  async function getCashbackSummary(run: number) {
    const reply = await $api({ apiName: getCashbackBalanceApi, config: { notHideLoading: true } }).catch(() => undefined)
    if (run === latest && GetResultState(reply)) state.cashbackSummary = reply!.data ?? 0
  }

  onShow(async () => {
    emitEvent<void>('refreshCommonlyUsedList')
    // Right after a switch nobody knows yet whether the new enterprise has points.
    if (GetSettings().isOpenBonusPoints === undefined) await getPointOpenStatus().catch(() => {})
    if (!store.enterpriseConfigInfo.isOpenBonusPoints && currentPage() === page) reLaunch('/pages/my/index/index')
  })

  const allIcons = computed(() => {
    const platId = Number(shownSettings.value.platId)
    return menuOf([
      my.isManage.value && 'zhye',
      'clbz',
      'ysed',
      'clsqd',
      ...moduleKeys(),
      'fp',
      !platformsWithoutFeedback.includes(platId) && 'fb',
      my.isManage.value && platId === platformWithRecharge && 'czjl',
    ])
  })

  return reactive({
    ...my,
    ...toRefs(state),
    totalIntegral: points.totalIntegral,
    name: computed(() => my.CustomerData.value.CustomerInfo?.Name ?? shownSettings.value.MemberName),
    companyName: computed(() => my.CustomerData.value.CustomerInfo?.CompanyName ?? shownSettings.value.CompanyName),
    offenUsedIcons: menuOf(['cylk', 'czjd', 'cfhb', 'cccc', 'cymdd']),
    allIcons,
  })
}
