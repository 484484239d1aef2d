import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { inform } from '@/common/feedback'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { checkPrivilegeStaff, loginInit, refreshCustomerBaseInfo } from '@/common/members/memberExtras'
import { productIcons } from '@/common/productIcons'
import { productTypeConfig } from '@/common/products'
import { GetSettings } from '@/common/settings'
import { homeCommonlyUsed } from '@/mixins/home/commonlyUsed'
import { type HomePage, homeMixin } from '@/mixins/home/member'
import { nearHotels } from './nearHotels'

const { hotel, flight, train, car, takeout } = productTypeConfig

/** The home of the hotel group's edition. */
export function VeldraIndexPage({ footer }: Pick<HomePage, 'footer'> = {}) {
  const { loadNearHotels, startHotelSearch, ...near } = nearHotels()
  const home = homeMixin({
    footer,
    load() {
      void loadNearHotels()
      void refreshCustomerBaseInfo()
      void checkPrivilegeStaff()
      loginInit()
    },
  })
  const { isManage, isVeldraSale, isVeldraOnwer } = home
  const { commonlyUsedList } = homeCommonlyUsed()

  const hasRewards = computed(() => isVeldraSale.value || isVeldraOnwer.value)

  /** The nearest hotel, else one that the member often books. Until the search nearby has ended it would turn into another one. */
  const headerHotel = computed(() => {
    if (!near.hasLocated.value) return
    const [nearest] = near.nearHotelList.value
    if (nearest) return { id: nearest.HotelId, name: nearest.HotelName }
    // "直接预订" must not turn to another hotel under the finger.
    if (near.isLocating.value) return undefined
    const known = commonlyUsedList.value?.find(({ productType }) => productType === hotel)
    return known && { id: known.mainKey, name: known.productName }
  })

  /** Sales staff orders for the hotel group itself, not for the enterprises that it looks after. */
  function mayOrder(refusal: string): boolean {
    const isAllowed = !isVeldraSale.value || Number(GetSettings().EnterpriseId) === deployment.veldraSalesEntperiseId
    if (!isAllowed) void inform(refusal)
    return isAllowed
  }

  function openGroupHotels() {
    startHotelSearch()
    navigateTo('/pages/product3.0/hotel/list/list', { veldra: 1 })
  }
  const openHotels = () => navigateTo('/pages/product3.0/hotel/index/index', { productType: hotel, fromHomePage: 1 })
  const openTraffic = (productType: number) => navigateTo('/pages/product3.0/integratedTraffic/index', { productType, fromHomePage: 1 })
  const openCars = () => whenKnown(getCustomerIndexInfo, () =>
    mayOrder('不能代订用车') && navigateTo('/pages/product3.0/car/index/index'))
  const openTakeout = () => whenKnown(getCustomerIndexInfo, () =>
    mayOrder('不能代订外卖') && navigateTo('/pages/product3.0/takeout/index', { fromHomePage: 1 }))

  const productLines = [
    { text: 'Veldra特惠', icon: 'icon-[tabler--discount]', colours: 'from-[#ffb35c] to-warm', open: openGroupHotels },
    { text: '酒店', icon: productIcons[hotel], colours: 'from-[#4ba3ff] to-brand', open: openHotels },
    { text: '用车', icon: productIcons[car], colours: 'from-[#41d9c0] to-ok', open: openCars },
    { text: '火车票', icon: productIcons[train], colours: 'from-[#9c8cff] to-[#6a5cf0]', open: () => openTraffic(train) },
  ]
  const allTools = [
    { text: '机票', icon: productIcons[flight], open: () => openTraffic(flight) },
    { text: '外卖', icon: productIcons[takeout], open: openTakeout },
    {
      text: '添加员工',
      icon: 'icon-[tabler--user-plus]',
      isShow: () => isManage.value || isVeldraSale.value,
      open: () => navigateTo('/pages/index3.0/veldra/enterpriseEmployees'),
    },
    { text: '企业充值', icon: 'icon-[tabler--wallet]', isShow: () => isManage.value, open: () => navigateTo('/pages/my2.0/recharge/index') },
  ]

  return reactive({
    ...near,
    commonlyUsedList,
    headerHotel,
    productLines,
    tools: computed(() => allTools.filter(({ isShow }) => !isShow || isShow())),
    hasRewards,
  })
}
