import { reactive } from 'vue'
import { couponRefused, SubmitHotelOrder } from '@/common/endpoints/hotel/booking'
import type { HotelOrderRequest } from '@/common/endpoints/hotel/bookingTypes'
import { ask, type Envelope, messageOf } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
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

  const submitOrderValidata = () => checkContact()
    && flightInfo() !== false
    && checkInsurance()
    && kit.checkTravelInfo()
    && availability.hasArrivalTime()
    && availability.isArrivalAhead()
    && guests.hasGuests()
    && kit.checkBookable()
    && form.isPriceSettled()

  function onRefused(reply: Envelope) {
    if (reply.Code === couponRefused) availability.dropCoupon(messageOf(reply), '知道了')
    else order.giveUp(messageOf(reply), '知道了')
  }

  async function handleSubmit(overlay: CheckingOverlay) {
    if (!order.NoRoomTypeTips()) return
    await kit.submitOrder(overlay, {
      check: submitOrderValidata,
      onChecking: () => $Sensors.clickTrack('hotel_writeOrder_submit_loading', '酒店_填单页_校验订单信息弹窗'),
      commitment: availability.commitment,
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
