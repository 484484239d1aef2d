import { computed, reactive, watch } from 'vue'
import { onReady, onShow, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { configuredIds } from '@/common/addresses'
import type { cityLists } from '@/common/travel/cityLists'
import { distributionPlatId } from '@/common/products'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useConfigStore } from '@/common/store/config'
import { homeApplications } from '@/mixins/home/applications'
import { homeBanners } from '@/mixins/home/banners'
import { initTripay, tripayMixin } from '@/mixins/home/tripay'
import { homeCoupons } from '@/mixins/home/coupons'
import { indexMixin } from '@/mixins/home/indexMixin'
import { type HomePage, homeMixin } from '@/mixins/home/member'
import { integralSummaryMixin } from '@/mixins/points/integralSummary'
import { carLine, homeProductLineMixin } from '@/mixins/search/productLines'
import { bookMethods, purposes } from './bookMethods'
import { pointsRules } from './pointsRules'

interface View extends Pick<HomePage, 'footer'> {
  /** The business card's pane, once it has been shown. */
  card?(): { init(): Promise<void> } | null
}

const cityListsOfLines: (keyof typeof cityLists)[][] = [
  ['hotel', 'internationalHotel'],
  ['airport', 'internationalAirport'],
  ['train'],
  ['car'],
]

/** How long the first screen has the network to itself. */
const firstScreenMs = 1000

const bills = () => import('@/mixins/home/bills')

/** The second home: a search form for each product, private offers, expenses and the business card. */
export function HomeIndex2Page(view: View = {}) {
  const { query } = usePage()
  const config = useConfigStore()
  const isDistribution = [configuredIds().plantId, GetSettings().platId].map(Number).includes(distributionPlatId)
  const { bannerList, getBannerList } = homeBanners()
  const { couponCount, getPrivateUserCouponList } = homeCoupons()
  const { extendOrderList, exetendOrderIsLoaded, applicationsFailure, getApplyList } = homeApplications()
  const { integralRuleData, getIntefralRule } = pointsRules()
  const points = integralSummaryMixin()
  const common = useCommonStore()
  const shownApplications = () => !common.needTravelFormVuex ? [] : exetendOrderIsLoaded.value ? extendOrderList.value : undefined
  const lines = homeProductLineMixin(query.type === 'car' ? carLine : 0, shownApplications, () => applicationsFailure.value)
  watch(() => common.needTravelFormVuex, lines.initApplyToOrder)
  const { withTripay, toBusinessPay, needScanCodePay } = tripayMixin({ showCard: (): unknown => purpose.changeTab(purposes.card) })

  const loadApplications = () => getApplyList().then(lines.initApplyToOrder)
  const home = homeMixin({
    footer: view.footer,
    load() {
      points.getHistoryIntegralSummary()
      points.getIntegralSummary()
      void getIntefralRule()
      void getBannerList()
      void getPrivateUserCouponList()
      void loadApplications()
    },
    reset() {
      points.resetIntegralSummary()
      lines.initApplyToOrder()
    },
  })

  const purpose = bookMethods(isDistribution || query.isPrivate === '1' ? purposes.personal : purposes.business, {
    needCostControl: () => home.showCostBill.value,
    isDistribution: () => isDistribution,
    withTripay,
    init(tabType) {
      if (tabType === purposes.expenses) void bills().then(({ getFee }) => getFee())
      const card = tabType === purposes.card && view.card?.()
      if (card) void Promise.all([initTripay(), card.init()])
    },
  })

  const preloaded = new Set<number>()
  function preloadDataBySwiper(position: number) {
    if (preloaded.has(position) || !GetSettings().isLogin) return
    preloaded.add(position)
    // The city pages ask by themselves if this fails.
    import('@/common/travel/cityLists').then(({ warmCityLists }) => warmCityLists(...cityListsOfLines[position]!), () => {})
  }
  watch(lines.currentLineIndex, preloadDataBySwiper)

  const timers = pageTimers()
  onReady(() => timers.after(firstScreenMs, () => preloadDataBySwiper(0)))

  onShow(() => purpose.tabType.value === purposes.card && void initTripay())
  onShow(home.checkHasPhone)

  return reactive({
    ...home,
    ...indexMixin(),
    ...lines,
    ...purpose,
    ...points,
    isDistribution,
    bannerList,
    applicationsFailure,
    loadApplications,
    couponCount,
    integralRuleData,
    showPayButtons: computed(() => !isDistribution && needScanCodePay.value),
    toBusinessPay,
    canCreateTravelBill: computed(() => config.appConfig.canCreateTravelBill),
    goToBill: async (type: number) => (await bills()).homeBills().goToBill(type),
  })
}
