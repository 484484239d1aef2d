import { computed, reactive } from 'vue'
import type { FlightOrderDetail } from '@/common/endpoints/flight/order'
import { productTypeConfig } from '@/common/products'
import { flightOrderMixin } from '@/mixins/orders/flightOrder'
import { fetchFlightOrder, showChangeNotice } from '@/mixins/orders/olderOrders'
import { orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'

/** A flight order, mostly an international one. */
export function FlightOrderDetail2Page(openHelp: () => unknown = () => {}) {
  const base = orderDetail2Mixin<FlightOrderDetail>({
    productType: productTypeConfig.flight,
    fetchOrder: fetchFlightOrder,
    buttons: (): ButtonTable => flight.buttons,
  })
  const { resData } = base
  const isInternational = () => !!resData.value?.IsInternational
  const searchQuery = () => ({ isInternational: String(isInternational()) })
  const flight = flightOrderMixin(base, { generation: 2, openHelp, isInternational, searchQuery })

  return reactive({
    ...base,
    totalPrice: computed(() => Number(resData.value?.Price?.[2]) || 0),
    personBtnClick: flight.personBtnClick,
    toChangeDetail: () => showChangeNotice(resData.value?.ChangeSmsContent),
  })
}
