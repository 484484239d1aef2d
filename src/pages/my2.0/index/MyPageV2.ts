import { computed, reactive } from 'vue'
import { emitEvent } from '@/kit/events'
import { currentPage, onShow, reLaunch, usePage } from '@/kit/page'
import { couponStatus, GetMyCouponList } from '@/common/endpoints/coupons/coupons'
import { getCashbackBalanceApi } from '@/common/endpoints/payment/cashback'
import { learn } from '@/common/members/answers'
import { getPointOpenStatus } from '@/common/members/pointsStatus'
import { succeeded } from '@/common/refusals'
import { $api, askForMember } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { knownMixin } from '@/mixins/common/known'
import { menuOf, moduleKeys } from '@/mixins/my/entries'
import { myPageMixin } from '@/mixins/my/myPage'
import { integralSummaryMixin } from '@/mixins/points/integralSummary'

const platformsWithoutFeedback = [1080, 1081, 1082]
const platformWithRecharge = 1083

/** The tab "我的" of an enterprise with points. */
export function MyPageV2() {
  const page = usePage()
  const points = integralSummaryMixin()
  const coupons = knownMixin(async () => {
    const counts = await Promise.all([1, 0].map(async (IsTravelBussiness) => {
      const search = { IsTravelBussiness, ProductType: 0, Status: couponStatus.usable, Page: { Index: 1, Size: 5 } }
      return succeeded(await askForMember(GetMyCouponList, search)).Data?.PageInfo?.RowNums ?? 0
    }))
    return counts[0]! + counts[1]!
  })
  const cashback = knownMixin(async () =>
    succeeded(await $api({ apiName: getCashbackBalanceApi })).data ?? 0)
  const figures = [points.summary, coupons, cashback]

  const my = myPageMixin({
    isNewest: true,
    loadFigures: () => Promise.all(figures.map(({ load }) => load())),
    resetFigures: () => figures.forEach(({ forget }) => forget()),
  })

  onShow(async () => {
    emitEvent('refreshCommonlyUsedList')
    // Right after a switch nobody knows yet whether the new enterprise has points.
    const { isOpenBonusPoints } = await learn(getPointOpenStatus)
    if (!isOpenBonusPoints && currentPage() === page) reLaunch('/pages/my/index/index')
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
    points: points.summary,
    coupons,
    cashback,
    name: computed(() => my.customer.value?.CustomerInfo?.Name || shownSettings.value.MemberName),
    companyName: computed(() => my.customer.value?.CustomerInfo?.CompanyName || shownSettings.value.CompanyName),
    offenUsedIcons: menuOf(['cylk', 'czjd', 'cfhb', 'cccc', 'cymdd']),
    allIcons,
  })
}
