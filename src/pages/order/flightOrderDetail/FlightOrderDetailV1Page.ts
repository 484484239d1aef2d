import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { setIsTravelBussiness } from '@/common/bookingPermission'
import { openCustomerService } from '@/common/customerService'
import { deployment } from '@/common/deployment'
import { type FlightOrderDetail, GetFlightOrderDetailV2 } from '@/common/endpoints/flight/order'
import { globalData } from '@/common/globalData'
import { isPlatformDistribution } from '@/common/login'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { ruleParamsOf } from '@/components/flight/order/orderFlights'
import { segmentLegOf } from '@/components/flight/v1/segmentLeg'
import { flightOrderMixin } from '@/mixins/orders/flightOrder'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { statusOfFields } from '@/mixins/orders/status'
import { orderDetail1Mixin } from '@/mixins/orders/v1/orderDetail1'

const productType = productTypeConfig.flight
const channelWithoutRebooking = 151
const bookAgainButton = 304

/** A flight order in the first generation. */
export function FlightOrderDetailV1Page() {
  const mayBookAgain = Number(isPlatformDistribution()) !== channelWithoutRebooking
  const base = orderDetail1Mixin<FlightOrderDetail>({
    productType,
    fetchOrder: SerialNo => $request({ apiName: GetFlightOrderDetailV2, params: { SerialNo }, config: { notNeedAbort: true } }),
    statusOf: order =>
      statusOfFields({ ...order, ButtonList: order.ButtonList?.filter(({ Type }) => mayBookAgain || Number(Type) !== bookAgainButton) }),
    onLoaded({ CostDetail, IsTravelBussiness }) {
      changeSettings({ flightCostDetail: CostDetail ?? {} })
      setIsTravelBussiness(productType, Number(IsTravelBussiness ?? 1))
    },
    buttons: (): ButtonTable => ({ ...flight.buttons, [bookAgainButton]: bookAgain }),
  })
  const { resData } = base
  const flight = flightOrderMixin(base, { generation: 1, openHelp: () => openCustomerService({ productType }) })
  changeSettings({ flightCostDetail: {} })

  function bookAgain() {
    if (String(GetSettings().RefId) === deployment.dingTalkLiteRefId) navigateTo('/pages/flight/index/index')
    else navigateTo('/pages/product2.0/lineIndex', { productType })
  }

  function getBaggagerule() {
    const { FlightSegments, IsInternational } = resData.value ?? {}
    const params = ruleParamsOf({ FlightSegments })
    changeSettings({ backChangeParams: IsInternational ? { MRQueryKey: params?.MRQueryKey, IsInternational } : params })
    navigateTo('/components/plane/backChangeRule')
  }

  function toChangeDetail() {
    globalData.ChangeSmsContentQas = resData.value?.ChangeSmsContent
    navigateTo('/pages/order/flightOrderDetail/flightTipDetail')
  }

  return reactive({
    ...base,
    amount: computed(() => Number(resData.value?.Price[2]) || 0),
    detailInfo: computed(() => segmentLegOf(resData.value?.FlightSegments)),
    backInfo: computed(() => segmentLegOf(resData.value?.BackFlightSegments, 'MM-DD')),
    personBtnClick: flight.personBtnClick,
    getBaggagerule,
    toChangeDetail,
    toCostDetail: () => navigateTo('/components/plane/costDetail'),
    toInsurance: () => navigateTo('/pages/order/insuranceDetail/insuranceDetail', { orderNo: base.orderNo.value }),
  })
}
