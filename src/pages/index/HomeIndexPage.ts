import { computed, reactive, ref } from 'vue'
import { onShow, reLaunch } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { applyBill } from '@/common/travel/applyBill'
import { productTypeConfig } from '@/common/products'
import { useConfigStore } from '@/common/store/config'
import type { RecentOrder } from '@/common/store/home'
import { homeApplications } from '@/mixins/home/applications'
import { homeBanners } from '@/mixins/home/banners'
import { indexMixin } from '@/mixins/home/indexMixin'
import { homeLines } from '@/mixins/home/lines'
import { tripayMixin } from '@/mixins/home/tripay'
import { type HomePage, homeMixin } from '@/mixins/home/member'
import { homeOrders } from '@/mixins/home/orders'
import { homePanes } from '@/mixins/home/panes'
import { orderDetailNavMixin } from '@/mixins/orders/orderDetail'

interface View extends Pick<HomePage, 'footer'> {
  /** The business card's pane, once it has been shown. */
  card?(): { init(): Promise<void> } | null
}

const travelApplication = 1
const foldedTrips = 2

/** The home of enterprises without points. */
export function HomeIndexPage({ footer, card }: View = {}) {
  const config = useConfigStore()
  const { getBannerList } = homeBanners()
  const { extendOrderList, exetendOrderIsLoaded, applicationsFailure, getApplyList } = homeApplications()
  const { orderList, orderLoaded, orderFailure, getOrderList } = homeOrders()
  const { lines, goDetailPage } = homeLines()
  const { goToOrderDetail } = orderDetailNavMixin()
  const { withTripay, toBusinessPay } = tripayMixin({ showCard })
  const panes = homePanes({ withTripay, getConsumptionList: async () => card?.()?.init() })
  const showAllTravelList = ref(false)

  const home = homeMixin({
    footer,
    load() {
      void getBannerList()
      void getApplyList()
      void getOrderList()
    },
    reset: () => panes.changeSwiperIndex(0),
  })
  onShow(home.checkHasPhone)

  function showCard(): void {
    panes.changeSwiperIndex(panes.headerTabs.value.length - 1)
  }

  return reactive({
    ...home,
    ...indexMixin(),
    ...panes,
    toBusinessPay,
    lines: computed(() =>
      lines.value.filter(({ type }) => type !== productTypeConfig.car || !inChannel('withoutCarLine'))),
    goDetailPage,

    showApplications: computed(() => !home.isLogin.value || home.needTravelForm.value > 0),
    /** What lies below the applications waits for them, so that it need not move. */
    areApplicationsKnown: computed(() => !home.isLogin.value || !home.needTravelForm.value || exetendOrderIsLoaded.value),
    applicationsFailure,
    getApplyList,
    canCreateTravelBill: computed(() => config.appConfig.canCreateTravelBill),
    toCreateTravelBill: () => applyBill(travelApplication),
    showAllTravelList,
    setShowAllTravelList: () => void (showAllTravelList.value = !showAllTravelList.value),
    canUnfold: computed(() => extendOrderList.value.length > 1 || (extendOrderList.value[0]?.TravelList.length ?? 0) > foldedTrips),
    filterExtendOrderList: computed(() => showAllTravelList.value
      ? extendOrderList.value
      : extendOrderList.value.slice(0, 1).map(first => ({ ...first, TravelList: first.TravelList.slice(0, foldedTrips) }))),

    orderLoaded,
    orderFailure,
    getOrderList,
    filterOrderList: computed(() => orderList.value.filter(({ ProductInfos }) => ProductInfos?.length)),
    goToOrderDetail: (order: RecentOrder) => goToOrderDetail(order, 1),
    toOrderList: () => reLaunch('/pages/order3.0/triplist'),
  })
}
