import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import { travelGuarantee } from '@/common/endpoints/flight/orderFormTypes'
import { productTypeConfig } from '@/common/products'
import type { Failure } from '@/common/refusals'
import { type FlightFormSteps, flightOrderMixin } from '@/mixins/flight/order/flightOrder'
import { requestLastTravellers, searchedTrip } from '@/mixins/flight/order/oftenUsed'
import { flightPriceMixin } from '@/mixins/flight/order/price'
import { flightStandardMixin } from '@/mixins/flight/order/standard'
import { flightSubmissionMixin } from '@/mixins/flight/order/flightSubmission'
import { submitInfoMixin } from '@/mixins/flight/order/submitInfo'
import { flightTravellersMixin } from '@/mixins/flight/order/travellers'
import { lastTravellerMixin } from '@/mixins/orderForm/lastTraveller'
import { orderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { Cost } from '@/mixins/orderForm/price'

export function FlightWriteOrder3Page() {
  const steps: FlightFormSteps = { validataStandard: () => standard.validataStandard() }
  const kit = orderFormKit({
    productType: productTypeConfig.flight,
    cost: (): Cost => price.cost(),
    follow: (hasChanged: boolean): void => travellers.judge(hasChanged),
    validataStandard: steps.validataStandard,
  })
  const order = flightOrderMixin(kit)
  const price = flightPriceMixin(kit, order, steps)
  const travellers = flightTravellersMixin(kit, order)
  const standard = flightStandardMixin(kit, order, steps)
  const submitInfo = submitInfoMixin(kit, order)
  const submission = flightSubmissionMixin(kit, order)
  const takeLastTraveller = lastTravellerMixin(kit, order)

  const state = reactive({
    /** Opened without a chosen cabin. */
    hasNoFlight: false,
    isShowExpenseDetail: false,
    isShowLuggageRefund: false,
    isShowFlightInfo: false,
    isChangingCabin: false,
    ensureTravelConfirm: { open: false, text: '' },
  })
  const { often } = order

  onLoad(async () => {
    state.hasNoFlight = order.isOftenUsed ? !often : order.legs.some(({ seat }) => !seat.PolicyId)
    if (state.hasNoFlight) return
    await load(takeLastTraveller(() => requestLastTravellers(kit, often ?? searchedTrip(order.legs[0].seat))))
  })

  async function load(prepared?: Promise<void>) {
    await submitInfo.getSubmitInfo(often, prepared)
    const guarantee = order.OtherServiceInfoList.find(({ FlightProductType }) => FlightProductType === travelGuarantee)
    if (guarantee && !order.isRoundTrip) state.ensureTravelConfirm = { open: true, text: guarantee.Description ?? '' }
  }

  const change = {
    leg: () => order.legs[0],
    day: () => order.headerDetail.depart.fullDate,
    listed: () => order.listed,
    search: () => order.search,
    leave: kit.bookAnother,
  }

  function showPriceDetail() {
    if (kit.totalPrice > 0 || kit.deductionPoint > 0) state.isShowExpenseDetail = !state.isShowExpenseDetail
  }

  /** For a connecting flight, points alone open no card. */
  const offersPoints = computed(() => kit.isNeedPoint && !kit.ispellix && (!order.isTransfer || order.insurances.length > 0))

  const rulesFailure = computed((): Failure | undefined => {
    const lost = order.legs.filter(leg => leg.rulesFailure)
    return lost[0] && { message: lost[0].rulesFailure!, retry: () => lost.forEach(submitInfo.getRefundRule) }
  })

  return reactive({
    ...toRefs(order),
    ...toRefs(price),
    ...toRefs(submitInfo),
    ...toRefs(submission),
    ...toRefs(state),
    ...travellers,
    kit,
    pageTitle: computed(() => state.hasNoFlight ? '' : order.headerDetail.depart.title),
    showAddService: computed(() => kit.isCanUseCoupon || offersPoints.value || kit.totalPoint > 0),
    rulesFailure,
    load,
    change,
    openChangeCabinPopup: () => kit.onceLoaded(() => (state.isChangingCabin = true)),
    openRefundRules: () => kit.onceLoaded(() => (state.isShowLuggageRefund = true)),
    openFlightInfo: () => kit.onceLoaded(() => (state.isShowFlightInfo = true)),
    showPriceDetail,
  })
}
export type FlightForm = ReturnType<typeof FlightWriteOrder3Page>
