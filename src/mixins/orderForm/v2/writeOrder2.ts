import { computed, reactive, ref, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { publicConfigKey } from '@/common/products'
import { getPublicConfigByKeys } from '@/mixins/member/enterpriseConfig'
import type { FeeDetail } from '@/mixins/orders/feeDetail'
import { canSuggest, largestFirst } from '../couponRules'
import type { Generation } from '../generation'
import { type OrderFormHost, orderFormKit } from '../orderFormKit'
import { placingMixin } from './placing'

const secondGeneration: Generation = {
  bindsApplications: false,
  typesReason: true,
  firstCoupon: coupons => largestFirst(coupons).find(({ IsSelect }) => IsSelect),
  bestCoupon: (coupons, amount) => largestFirst(coupons).find(coupon => coupon.IsVaild && canSuggest(coupon, amount)),
  hidesDepartment: false,
  staysKeepCostFields: false,
  needsApproval: ({ IsNeedApprovalFlow }) => IsNeedApprovalFlow,
  keepsApproval: true,
  approvalLook: 'ApprovalProcess',
  outsiderId: '',
}

/** The kit as the second generation's forms have it. A form makes it first, so that the kit's hooks run before its own. */
export function writeOrder2Mixin(host: OrderFormHost) {
  const kit = orderFormKit(host, secondGeneration)
  const isShowReserveReason = ref(true)

  onLoad(async () => {
    if (!kit.isTravelBussiness) return
    const ConfigType = publicConfigKey.flightHotelTrainNotNeedReason
    const switches = await kit.showAfter(getPublicConfigByKeys([{ ConfigType, ProductType: host.productType }]))
    isShowReserveReason.value = switches?.get(ConfigType) !== '1'
  })

  /** The price detail with the points, when they pay. */
  function withPointsSection(detail: FeeDetail): FeeDetail {
    if (!kit.paysWithPoints()) return detail
    const item = { name: '积分抵扣', count: 1, price: `-${kit.deductionPrice}`, point: kit.deductionPoint, itemType: 1 }
    return { ...detail, total: kit.totalPrice, points: { typeName: '积分', total: kit.deductionPoint, items: [item] } }
  }

  const showCashbackAccountBalanceTip = computed(() => {
    const balance = kit.cashbackAccountBalance
    return kit.isTravelBussiness ? kit.isSelfPaid && balance >= kit.overAmount : balance > 0 && balance >= kit.totalPrice
  })

  /** Unlike the newest forms, these have rows for a finance system's reason and project centre. */
  const checkTravelInfo = () => kit.checkTravelInfo() && (!kit.isTravelBussiness || kit.checkReasonAndCentre())

  return reactive({
    ...toRefs(kit),
    ...placingMixin(kit),
    isShowReserveReason,
    showCashbackAccountBalanceTip,
    withPointsSection,
    checkTravelInfo,
  })
}
export type OrderForm2Kit = ReturnType<typeof writeOrder2Mixin>
