import { reactive } from 'vue'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import type { HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { ask, type Envelope, messageOf } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { CheckingOverlay } from '@/mixins/orderForm/submission'
import type { HotelAvailability } from './availability'
import type { Guests } from './guests'
import type { HotelOrder } from './hotelOrder'
import { hotelOrderStepsMixin } from './orderSteps'
import { recommendationOf } from './rate'
import { createOrderParam } from './request'

interface SubmittingForm {
  isPriceSettled(): boolean
  /** What the request says beyond the stay and its guests. */
  ownFields(): Partial<HotelOrderRequest>
}

/** From the tap on the submit button to the cashier, the guarantee or the order's own page. */
export function hotelSubmissionMixin(
  kit: OrderFormKit,
  order: HotelOrder,
  guests: Guests,
  availability: HotelAvailability,
  form: SubmittingForm,
) {
  const { entries, checkContact, checkInsurance, flightInfo, leadOn } = hotelOrderStepsMixin(kit, order, guests)

  /** Where the service offers no times, or has not told them yet, none can be chosen. */
  const hasArrivalTime = () => kit.isInternational
    || !availability.lastArrivalDateTimeList.length
    || passes(availability.checkLastArrTime?.Time, '请选择最晚到店时间', '预计到店')

  const submitOrderValidata = () => checkContact()
    && flightInfo() !== false
    && checkInsurance()
    && kit.checkTravelInfo()
    && hasArrivalTime()
    && availability.isArrivalAhead()
    && guests.hasGuests()

  const recheck = () => form.isPriceSettled()
    && hasArrivalTime()
    && guests.hasGuests()
    && kit.checkBookable()
    && kit.checkTravelInfo()

  function onRefused(reply: Envelope) {
    if (reply.Code === couponRefused) availability.dropCoupon(messageOf(reply) ?? '', '知道了')
    else order.giveUp(messageOf(reply), '知道了')
  }

  async function handleSubmit(overlay: CheckingOverlay) {
    if (!order.NoRoomTypeTips()) return
    await kit.submitOrder(overlay, {
      check: submitOrderValidata,
      onChecking: () => $Sensors.clickTrack('hotel_writeOrder_submit_loading', '酒店_填单页_校验订单信息弹窗'),
      commitment: order.commitment,
      recheck,
      send: () => ask(SubmitHotelOrder, {
        ...createOrderParam(kit, order, guests, availability),
        FlightInfo: flightInfo() || undefined,
        ...form.ownFields(),
      }),
      pause: 300,
      onCreated: ({ Data: { OrderSerialNo: serialNo, CanPay } }) =>
        leadOn({ serialNo, CanPay, payQuery: recommendationOf(order.hotelPolicyInfo) }),
      onRefused: reply => onRefused(reply),
    })
  }

  return reactive({ ...entries, handleSubmit })
}
