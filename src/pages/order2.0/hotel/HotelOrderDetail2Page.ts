import { computed, reactive } from 'vue'
import { pageTimers } from '@/kit/timers'
import { asTime, currentTime } from '@/common/calendar/date'
import { GetHotelOrderInfo, GetHotelOrderStatus, type HotelOrderInfo, waitingForHotel } from '@/common/endpoints/hotel/orderDetail'
import { Toast } from '@/common/feedback'
import { productTypeConfig } from '@/common/products'
import { $request, ask, GetResultState, messageOf } from '@/common/request'
import { noDate } from '@/mixins/orders/confirmationClock'
import { hotelOrderMixin } from '@/mixins/orders/hotelOrder'
import { hotelAfterSalesButtons } from '@/mixins/orders/olderOrders'
import { hotelPriceMixin, orderDetail2Mixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'

const checkEvery = 20_000
const anHour = 3_600_000
const helpButton = 303

/** A hotel order, mostly one abroad. While the hotel has not confirmed it, the page keeps asking. */
export function HotelOrderDetail2Page(openHelp: () => unknown = () => {}) {
  const base = orderDetail2Mixin<HotelOrderInfo>({
    productType: productTypeConfig.hotel,
    fetchOrder: SerialNo => $request({ apiName: GetHotelOrderInfo, params: { SerialNo }, config: { notNeedAbort: true } }),
    payNodeOf: ({ PayNode }) => PayNode,
    onLoaded: (): unknown => price.orderPrice.load(),
    onRefresh: () => void checkStatus(),
    buttons,
  })
  const { orderNo, resData, statusEntity, getOrderDetail, leaveFor } = base
  const IsInternational = computed(() => !!resData.value?.BasicInfo.IsInternational)
  const S3CreateDate = computed(() => resData.value ? resData.value.BeginTimeOfWaitingToConfirm || noDate : '')
  const price = hotelPriceMixin(
    () => ({ SerialNo: orderNo.value }),
    () => ({ IsInternational: IsInternational.value, FeeList: resData.value?.FeeList }),
  )
  const hotel = hotelOrderMixin(base, { openHelp, bookAgain })

  function buttons(): ButtonTable {
    return {
      ...hotel.buttons,
      ...hotelAfterSalesButtons(leaveFor, () => resData.value?.PayNode),
      114: () => Promise.all([hotel.handleReminder(), getOrderDetail()]),
    }
  }

  function bookAgain(): void {
    if (!hotel.prepareBooking(!!resData.value!.IsTravelBussiness, IsInternational.value)) return
    leaveFor('/pages/product2.0/hotel/detail/detail', { Hid: resData.value!.HotelId, isInternational: Number(IsInternational.value) })
  }

  const timers = pageTimers()
  let statusTimer: ReturnType<typeof setTimeout> | undefined
  let wasWaiting = false
  let moreThanOneHour = false

  async function checkStatus(): Promise<void> {
    timers.stop(statusTimer)
    const reply = await ask(GetHotelOrderStatus, { SerialNo: orderNo.value })
    timers.stop(statusTimer)
    if (reply && !GetResultState(reply)) return void Toast(messageOf(reply, ''))
    // A lost reply does not end the wait.
    const status = reply ? reply.Data.OrderStatus : statusEntity.value.value || waitingForHotel
    if (status === waitingForHotel) {
      wasWaiting = true
      statusTimer = timers.after(checkEvery, () => {
        void checkStatus()
        checkOneHour()
      })
    }
    else if (wasWaiting) { await getOrderDetail() }
  }

  /** After an hour of waiting the service offers its help, which comes with a reload. */
  function checkOneHour() {
    if (moreThanOneHour || statusEntity.value.buttonList.some(({ Type }) => Number(Type) === helpButton)) return
    moreThanOneHour = currentTime().diff(asTime(S3CreateDate.value)) > anHour
    if (moreThanOneHour) void getOrderDetail()
  }

  return reactive({
    ...base,
    ...price,
    IsInternational,
    S3CreateDate,
    confirmMsg: hotel.confirmMsg,
    showsRoller: computed(() => !!resData.value?.InstantConfirmationDesc && statusEntity.value.value === waitingForHotel),
  })
}
