import { computed, reactive } from 'vue'
import { navigateTo } from '@/kit/page'
import { isEdition } from '@/common/addresses'
import { type FlightOrderData, flightOrderDetailV3 } from '@/common/endpoints/flight/order'
import { connecting } from '@/common/endpoints/flight/segments'
import { addFrequentlyUsed, timeOfDay } from '@/common/travel/frequentlyUsed'
import { globalData } from '@/common/globalData'
import { productTypeConfig } from '@/common/products'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { ownSegments } from '@/components/flight/order/orderFlights'
import { oftenUsedEntry } from '@/mixins/flight/chosenFlight'
import { flightOrderMixin } from '@/mixins/orders/flightOrder'
import { oftenUsedButton } from '@/mixins/orders/oftenUsedButton'
import { orderDetail3Mixin } from '@/mixins/orders/orderDetail3'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { statusOfData } from '@/mixins/orders/status'

export function FlightOrderDetail3Page(openHelp: () => unknown = () => {}) {
  const base = orderDetail3Mixin<FlightOrderData>({
    productType: productTypeConfig.flight,
    productTypeName: '机票',
    fetchOrder,
    statusOf: order => statusOfData(order, {
      needCountdown: !!order.IsNeedCountDown,
      systemTime: order.SystemTime ?? '',
      isTravelBussiness: order.IsTravelBusinessOrder,
    }),
    onLoaded(order) {
      often.oftenButtonDisabled.value = !!order.IsCommonlyUsed
    },
    buttons: (): ButtonTable => flight.buttons,
  })
  const { resData, statusEntity } = base
  const flight = flightOrderMixin(base, { generation: 3, openHelp })
  const often = oftenUsedButton()
  const isTransfer = computed(() => resData.value?.TravelInfo?.FlightInfoForTransfer?.FlightTravelType === connecting)

  async function fetchOrder(OrderSerialNo: string): Promise<FlightOrderData> {
    const params = { OrderSerialNo, BookerMemberId: base.BookerMemberId }
    return (await trackedRequest('获取机票订单详情', { apiName: flightOrderDetailV3, params, config: { notNeedAbort: true } })).Data
  }

  function toChangeDetail() {
    globalData.ChangeSmsContent = resData.value?.TravelInfo?.ChangeSmsContent
    const query = { orderNo: resData.value?.OrderSerialNo, orderStatus: statusEntity.value.title }
    navigateTo('/pages/order3.0/flight/flightChangeInform', query)
  }

  async function handleAddFrequentlyUsed() {
    const segments = resData.value && ownSegments(resData.value)
    const first = segments?.FlightList?.[0]
    if (!first) return
    const from = { id: first.DepartCityId, name: segments.DepartCityName }
    await often.follow(addFrequentlyUsed({
      ...oftenUsedEntry(first, from, { id: first.ArriveCityId, name: segments.ArriveCityName }),
      productCode: segments.AirlineCode,
      departureDate: timeOfDay(first.DepartTime),
      arrivalDate: timeOfDay(first.ArriveTime),
    }))
  }

  const buttonList = computed(() => [
    !isEdition('pellix') && { label: '去机场', icon: 'icon-[tabler--car]', action: () => navigateTo('/pages/product3.0/car/index/index') },
    !isTransfer.value && { ...often.button.value, action: handleAddFrequentlyUsed },
  ].filter(button => !!button))

  return reactive({
    ...base,
    isTransfer,
    buttonList,
    handleBtnClick: flight.personBtnClick,
    toChangeDetail,
  })
}
