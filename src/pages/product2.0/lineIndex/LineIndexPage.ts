import { computed, reactive, toRef, toRefs } from 'vue'
import { navigateTo, onLoad, onShow, usePage } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { openHome } from '@/common/app'
import { openCustomerService } from '@/common/customerService'
import { inChannel } from '@/common/channels'
import { getUserAuthenticationInfoApi } from '@/common/endpoints/member/role'
import { inform } from '@/common/feedback'
import { checkPrivilegeStaff, loginInit, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { askForMember, GetResultState } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useConfigStore } from '@/common/store/config'
import { useTrip } from '@/common/trip'
import { initTripay } from '@/mixins/home/tripay'
import { getUnknownMember } from '@/common/members/customer'
import { getPublicConfigSetting } from '@/mixins/home/switches'
import { homeProductLineMixin, productLines } from '@/mixins/search/productLines'

const underReview = 2
const verified = 3
/** The value of the enterprise's switch that puts service and trips into the bar. */
const serviceBar = 2

/** The booking home that the first home's product lines open. */
export function LineIndexPage() {
  const { query } = usePage()
  const config = useConfigStore()
  const lines = homeProductLineMixin(Math.max(productLines.findIndex(({ type }) => type === Number(query.productType)), 0))
  const trip = useTrip()
  const isBusiness = trip.bookingMethod === 1

  const state = reactive({
    /** 1 business, 0 private */
    travelBussinessType: toRef(trip, 'bookingMethod'),
    /** The application that the member has chosen on the page before, until an order has been placed under it. */
    processInstanceId: computed(() => isBusiness ? trip.ProcessInstanceId : ''),
    /** A channel's visitors get one product each. */
    notShowProductTypeTab: inChannel('oneProduct', query.RefId ?? ''),
    needIdentityAuthentication: false,
    identityAuthenticationStatus: 0,
  })

  onLoad(() => {
    if (!GetSettings().isLogin) return
    if (isBusiness && state.notShowProductTypeTab) void initTripay()
    if (isBusiness) void getUnknownMember()
    void getPublicConfigSetting()
    void refreshCustomerBaseInfo()
    void checkPrivilegeStaff()
    loginInit()
  })

  onShow(async () => {
    if (!GetSettings().isLogin) return
    const reply = await askForMember(getUserAuthenticationInfoApi, {})
    if (!GetResultState(reply) || !reply!.data?.isRoleVerification) return
    state.identityAuthenticationStatus = reply!.data.status
    state.needIdentityAuthentication ||= reply!.data.status !== verified
  })

  function toAuthentication() {
    if (state.identityAuthenticationStatus === underReview) void inform('您已经提交认证，请等待审核')
    else navigateTo('/pages/universities/authentication')
  }

  const goTravelStandards = () =>
    navigateTo('/pages/my2.0/queryStandard/queryStandard', { isList: 0, type: productLines[lines.currentLineIndex.value]!.type })
  const goTripList = () =>
    navigateTo('/pages/order3.0/triplist', { notNeedTabar: Number(config.appConfig.showBottomNavbar === serviceBar) })

  const bottomNavbar = computed(() => {
    const { showBottomNavbar } = config.appConfig
    if (showBottomNavbar === serviceBar || isEdition('pellix')) {
      return [
        { text: '客服', icon: 'icon-[tabler--headset]', open: () => openCustomerService() },
        { text: '行程', icon: 'icon-[tabler--briefcase]', open: goTripList },
      ]
    }
    if (!showBottomNavbar) return []
    return [
      { text: '首页', icon: 'icon-[tabler--home]', open: () => openHome() },
      { text: '差旅标准', icon: 'icon-[tabler--license]', open: goTravelStandards },
    ]
  })

  return reactive({
    ...lines,
    ...toRefs(state),
    shieldPrivateCarTab: computed(() => config.appConfig.shieldPrivateCarTab),
    pictures: computed(() => isEdition('pellix') ? [] : productLines.map(({ key }) => `./static/home/${key}.svg`)),
    bottomNavbar,
    toAuthentication,
  })
}
