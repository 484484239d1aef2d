import { computed, reactive } from 'vue'
import { navigateTo, reLaunch } from '@/kit/page'
import { type FlightOrderDetail, GetFlightOrderDetailV2 } from '@/common/endpoints/flight/order'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { $request } from '@/common/request'
import { flightOrderMixin } from '@/mixins/orders/flightOrder'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'

/** A flight order, mostly an international one. */
export function FlightOrderDetail2Page(openHelp: () => unknown = () => {}) {
  const base = orderDetail2Mixin<FlightOrderDetail>({
    productType: productTypeConfig.flight,
    fetchOrder: SerialNo => $request({ apiName: GetFlightOrderDetailV2, params: { SerialNo }, config: { notNeedAbort: true } }),
    buttons: (): ButtonTable => flight.buttons,
  })
  const { resData } = base
  const searchQuery = () => ({ isInternational: String(!!resData.value?.IsInternational) })
  const flight = flightOrderMixin(base, { generation: 2, openHelp, searchQuery })

  function toChangeDetail() {
    globalData.ChangeSmsContentQas = resData.value?.ChangeSmsContent
    navigateTo('/pages/order/flightOrderDetail/flightTipDetail')
  }

  return reactive({
    ...base,
    totalPrice: computed(() => Number(resData.value?.Price[2]) || 0),
    TotalBonusPoints: computed(() => resData.value?.OrderBonusPointsInfo?.TotalBonusPointsAmount ?? 0),
    personBtnClick: flight.personBtnClick,
    toChangeDetail,
    backHome: () => reLaunch('/pages/index3.0/index'),
  })
}
