import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { openCustomerService } from '@/common/customerService'
import type { FlightOrderDetail } from '@/common/endpoints/flight/order'
import { productTypeConfig } from '@/common/products'
import { ruleParamsOf } from '@/components/flight/order/orderFlights'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { shownCosts, ticketCosts } from '@/components/orders/costs'
import { showRules } from '@/components/plane/BackChangeRulePage'
import { flightOrderMixin } from '@/mixins/orders/flightOrder'
import { fetchFlightOrder, showChangeNotice } from '@/mixins/orders/olderOrders'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { bookAgainButton, orderDetail1Mixin } from '@/mixins/orders/v1/orderDetail1'

const productType = productTypeConfig.flight

/** A flight order in the first generation. */
export function FlightOrderDetailV1Page() {
  const base = orderDetail1Mixin<FlightOrderDetail>({
    productType,
    fetchOrder: fetchFlightOrder,
    buttons: (): ButtonTable => ({ ...flight.buttons, [bookAgainButton]: bookAgain }),
  })
  const { resData } = base
  const flight = flightOrderMixin(base, {
    generation: 1,
    openHelp: () => openCustomerService({ productType }),
    isInternational: () => resData.value?.IsInternational,
  })

  function bookAgain() {
    if (inChannel('rebooksOnOlderSearch')) navigateTo('/pages/flight/index/index')
    else navigateTo('/pages/product2.0/lineIndex', { productType })
  }

  function getBaggagerule() {
    const { FlightSegments, IsInternational } = resData.value ?? {}
    const params = ruleParamsOf({ FlightSegments })
    showRules(IsInternational ? { MRQueryKey: params?.MRQueryKey, IsInternational } : params)
  }

  return reactive({
    ...base,
    amount: computed(() => Number(resData.value?.Price?.[2]) || 0),
    detailInfo: computed(() => segmentLegOf(resData.value?.FlightSegments)),
    backInfo: computed(() => segmentLegOf(resData.value?.BackFlightSegments, 'MM-DD')),
    personBtnClick: flight.personBtnClick,
    getBaggagerule,
    toChangeDetail: () => showChangeNotice(resData.value?.ChangeSmsContent),
    toCostDetail: () => shownCosts.give(ticketCosts(resData.value?.CostDetail), () => navigateTo('/components/plane/costDetail')),
    toInsurance: () => navigateTo('/pages/order/insuranceDetail/insuranceDetail', { orderNo: base.orderNo.value }),
  })
}
