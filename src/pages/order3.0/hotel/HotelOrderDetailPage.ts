import { computed, reactive } from 'vue'
import { isEdition } from '@/common/addresses'
import { type HotelOrderData, hotelOrderDetailForApp } from '@/common/endpoints/hotel/orderDetail'
import { productTypeConfig } from '@/common/products'
import { useCommonStore } from '@/common/store/common'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { noDate } from '@/mixins/orders/confirmationClock'
import { hotelOrderMixin } from '@/mixins/orders/hotelOrder'
import { openLineIndex } from '@/mixins/orders/home'
import { orderDetail3Mixin } from '@/mixins/orders/orderDetail3'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { statusOfData } from '@/mixins/orders/status'

const confirmed = 23
const cancelled = 15

export function HotelOrderDetailPage(openHelp: () => unknown = () => {}) {
  const store = useCommonStore()
  const base = orderDetail3Mixin<HotelOrderData>({
    productType: productTypeConfig.hotel,
    productTypeName: '酒店',
    fetchOrder,
    payNodeOf: ({ OrderPayNodeType }) => OrderPayNodeType,
    statusOf: order => statusOfData(order, {
      needCountdown: !!order.IsShowCutdownTimer,
      systemTime: order.CurrentSysteTime ?? '',
      isTravelBussiness: order.IsTravelBusinessOrder,
    }),
    buttons,
  })
  const { resData, statusEntity, leaveFor } = base
  const hotel = hotelOrderMixin(base, { openHelp, bookAgain })

  async function fetchOrder(OrderSerialNo: string): Promise<HotelOrderData> {
    const params = { OrderSerialNo, BookerMemberId: base.BookerMemberId || undefined }
    return (await trackedRequest('获取酒店订单详情', { apiName: hotelOrderDetailForApp, params, config: { notNeedAbort: true } })).Data
  }

  function buttons(): ButtonTable {
    const cancelPage = '/pages/order3.0/hotel/cancelOrder'
    return {
      ...hotel.buttons,
      6: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, isApply: 0 }),
      616: ({ Link }) => leaveFor(cancelPage, { SerialNo: Link, isApply: 1 }),
      611: ({ Link }) => leaveFor('/pages/order3.0/hotel/earlyDeparture', { OrderSerialNo: Link }),
      114: () => hotel.handleReminder().finally(base.getOrderDetail),
    }
  }

  function bookAgain(): void {
    const { HotelInfo, IsTravelBusinessOrder } = resData.value!
    if (isEdition('pellix')) return openLineIndex(productTypeConfig.hotel)
    if (!hotel.prepareBooking(!!IsTravelBusinessOrder, !!HotelInfo.IsInternational)) return
    leaveFor(`/pages/product${HotelInfo.IsInternational ? '2.0' : '3.0'}/hotel/detail/detail`, { Hid: HotelInfo.HotelId })
  }

  const numberIn = (status: number, field: 'HotelConfirmNo' | 'HotelCancellationNo') =>
    computed(() => statusEntity.value.value === status ? resData.value?.[field] : '')

  return reactive({
    ...base,
    confirmMsg: hotel.confirmMsg,
    S3CreateDate: computed(() => resData.value?.BeginTimeOfWaitingToConfirm || noDate),
    confirmationNo: numberIn(confirmed, 'HotelConfirmNo'),
    cancellationNo: numberIn(cancelled, 'HotelCancellationNo'),
    showsTravelInformation: computed(() => base.showsTravelInformation.value && !store.QuvexTraceId),
  })
}
