import { computed, reactive, toRefs } from 'vue'
import { standingAnswer } from '@/kit/answer'
import { emitEvent } from '@/kit/events'
import { navigateTo, onShow } from '@/kit/page'
import { afterDrawing } from '@/kit/timers'
import { pressForPaymentApi, type UnpaidRide } from '@/common/endpoints/car/reminder'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { checkPrivilegeStaff, loginInit, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { productTypeConfig } from '@/common/products'
import { askForMember, GetResultState, messageOf } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { homeBanners } from '@/mixins/home/banners'
import { homeBills } from '@/mixins/home/bills'
import { initTripay } from '@/mixins/home/tripay'
import { homeCommonlyUsed } from '@/mixins/home/commonlyUsed'
import { indexMixin } from '@/mixins/home/indexMixin'
import { type HomePage, homeMixin } from '@/mixins/home/member'
import { billTools, enterpriseTools } from './homeTools'

const { hotel, flight, train, car } = productTypeConfig
const productLines = [{ type: hotel, name: '酒店' }, { type: flight, name: '机票' }, { type: train, name: '火车票' }, { type: car, name: '用车' }]

function openLine(productType: number) {
  if (productType === car) return navigateTo('/pages/product3.0/car/index/index')
  navigateTo(`/pages/product3.0/${productType === hotel ? 'hotel/index' : 'integratedTraffic'}/index`, { productType, fromHomePage: 1 })
}

/** The home of enterprises with points. */
export function Index3Page({ footer }: Pick<HomePage, 'footer'> = {}) {
  const state = reactive({ invoiceRecognitionVisible: false, showMoreDetail: false })
  const member = () => shownSettings.value.isLogin ? shownSettings.value.MemberInfo?.MemberId : undefined
  const unpaid = standingAnswer(member, async (): Promise<UnpaidRide> => {
    const reply = await askForMember(pressForPaymentApi, {})
    if (GetResultState(reply)) return reply!.Data ?? {}
    if (reply) Toast(messageOf(reply, ''))
    throw reply
  }, true)
  const { getBannerList } = homeBanners()
  const bills = homeBills()
  const { showCostBill, checkHasPhone } = homeMixin({
    footer,
    load() {
      void getBannerList()
      void refreshCustomerBaseInfo()
      void checkPrivilegeStaff()
      loginInit()
      // Only the My page needs them, and asks by itself if this fails.
      afterDrawing().then(() => import('@/mixins/my/bindings')).then(({ preloadBindings }) => preloadBindings(), () => {})
    },
  })

  onShow(() => {
    void unpaid.load()
    // At every show, since the figures change on the pages that open from here.
    void bills.getFee()
    if (globalData.bindZFBing) void initTripay()
    emitEvent('refreshCommonlyUsedList')
  })
  onShow(checkHasPhone)

  /** 1 takes a photo, 2 picks one. */
  function recogniseInvoice(kind: number) {
    state.invoiceRecognitionVisible = false
    return bills.uploadInvoice(kind)
  }

  return reactive({
    ...toRefs(state),
    unpaidRide: computed(() => unpaid.last ?? {}),
    ...bills,
    ...indexMixin(),
    ...homeCommonlyUsed(),
    showCostBill,
    productLines,
    openLine,
    tools: enterpriseTools(),
    billTools: billTools(() => void (state.invoiceRecognitionVisible = true)),
    recogniseInvoice,
  })
}
