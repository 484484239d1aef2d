import { computed, reactive, toRefs } from 'vue'
import { onLoad } from '@/kit/page'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { productTypeConfig } from '@/common/products'
import type { Failure } from '@/common/refusals'
import type { Envelope } from '@/common/request'
import { type FlightFormSteps, flightOrderMixin } from '@/mixins/flight/order/flightOrder'
import { outcomeMixin } from '@/mixins/flight/order/outcome'
import { costOf, couponOf, toggleInsurance } from '@/mixins/flight/order/price'
import { flightStandardMixin } from '@/mixins/flight/order/standard'
import { submitInfoMixin } from '@/mixins/flight/order/submitInfo'
import { flightTravellersMixin } from '@/mixins/flight/order/travellers'
import { passes } from '@/mixins/orderForm/passes'
import type { Cost } from '@/mixins/orderForm/price'
import { writeOrder2Mixin } from '@/mixins/orderForm/v2/writeOrder2'
import type { FeeDetail } from '@/mixins/orders/feeDetail'
import { flightsMixin } from './flights'
import { orderLinesOf, priceDetailOf } from './priceDetail'
import { requestsOf } from './requests'

/** The second generation's form for flights at home, and the only one that the search abroad leads to. */
export function FlightWriteOrder2Page() {
  const steps: FlightFormSteps = { validataStandard: () => standard.validataStandard() }
  const kit = writeOrder2Mixin({
    productType: productTypeConfig.flight,
    cost: (): Cost => costOf(kit, lines.value),
    follow: (hasChanged: boolean): void => travellers.judge(hasChanged),
    validataStandard: steps.validataStandard,
  })
  const order = flightOrderMixin(kit)
  const flights = flightsMixin(kit, order)
  const requests = requestsOf(kit, order)
  const travellers = flightTravellersMixin(kit, order)
  const standard = flightStandardMixin(kit, order, steps, requests.checkedCabins)
  const submitInfo = submitInfoMixin(kit, order, { request: requests.submitInfo, getRules })
  const { hasTravellers, isFilledIn, onRefused, leadOn } = outcomeMixin(kit, order)

  const state = reactive({
    /** Opened without a chosen cabin. */
    hasNoFlight: false,
    popup: '' as '' | 'flights' | 'rules' | 'gift',
  })

  onLoad(async () => {
    state.hasNoFlight = ![0, 2].includes(order.lineType) || order.legs.some(({ seat }) => !seat.PolicyId)
    if (!state.hasNoFlight) await submitInfo.getSubmitInfo()
  })

  function getRules(): void {
    if (kit.isInternational) void flights.getRulesAbroad()
    else order.legs.filter(({ rules }) => !rules).forEach(submitInfo.getRefundRule)
  }

  const lines = computed(() => orderLinesOf({
    legs: order.legs,
    travellers: order.passengerList.length,
    insurances: order.insurances,
    roundTripDiscount: order.submitInfoData.CouponsAmount,
    isInternational: kit.isInternational,
  }))
  const periceDetailData = computed((): FeeDetail => {
    const bill = { lines: lines.value, coupon: couponOf(kit, lines.value), total: kit.totalPrice, isBusiness: !!kit.isTravelBussiness }
    return lines.value.length ? kit.withPointsSection(priceDetailOf(bill)) : {}
  })

  const areUsable = () => kit.travellers.every(({ Usable, CustomerName, Name, Message }) =>
    passes(Usable, `${CustomerName || Name}${Message}`, '乘机人'))

  const submitOrder = () => kit.placeOrder<Envelope & CreatedFlightOrder>({
    commitment: () => ({ 手机号: order.contactPhone }),
    check: () => hasTravellers() && areUsable() && isFilledIn(),
    send: requests.create,
    onCreated: leadOn,
    onRefused,
  })

  const rulesFailure = computed((): Failure | undefined => {
    const message = flights.failureAbroad || order.legs.find(leg => leg.rulesFailure)?.rulesFailure
    return message ? { message, retry: getRules } : undefined
  })

  return reactive({
    ...toRefs(order),
    ...toRefs(submitInfo),
    ...toRefs(flights),
    ...toRefs(state),
    ...travellers,
    kit,
    periceDetailData,
    passengerTip: computed(() => order.isRoundTrip ? '' : order.submitInfoData.VerificationCondition?.VerificationTips),
    rulesFailure,
    checkInsurance: (id: number) => toggleInsurance(order, steps, id),
    show: (popup: typeof state.popup) => kit.onceLoaded(() => (state.popup = popup)),
    submitOrder,
  })
}
export type FlightForm2 = ReturnType<typeof FlightWriteOrder2Page>
