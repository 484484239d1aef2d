import { navigateTo } from '@/kit/page'
import { cabinGone } from '@/common/endpoints/flight/orderForm'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { couponRefused } from '@/common/endpoints/hotel/booking'
import { Confirm } from '@/common/feedback'
import { type Envelope, messageOf } from '@/common/request'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { passes } from '@/mixins/orderForm/passes'
import { leaveGoneCabin, type Seats } from './wayBack'

type Answer = Envelope & CreatedFlightOrder

interface Placing {
  seats: Seats
  isLoaded(): boolean
  check(): boolean
  send(): Promise<Answer | undefined>
  isPayable(created: CreatedFlightOrder): unknown
  payQuery?: { CreateOrder: boolean }
}

/** Gives the tap on "支付". A form creates one order: after that, the tap opens it. */
export function placingMixin(kit: BookingValidation, { seats, isLoaded, check, send, isPayable, payQuery }: Placing) {
  let orderNo: string | undefined
  const openOrder = () => navigateTo('/pages/order/flightOrderDetail/flightOrderDetail', { orderNo })

  function onCreated(created: CreatedFlightOrder) {
    orderNo = created.OrderSerialNo ?? ''
    if (isPayable(created)) navigateTo('/pages/payment/pay/pay', { ...payQuery, serialNo: orderNo, productType: kit.productType })
    else openOrder()
  }

  function onRefused(reply: Envelope) {
    if (reply.Code === cabinGone) leaveGoneCabin(kit, seats, reply)
    else if (reply.Code === couponRefused) void Confirm('提示', messageOf(reply) ?? '', '知道了')
    else kit.tell(messageOf(reply))
  }

  return async function submitPlaneOrder() {
    if (orderNo !== undefined) openOrder()
    else if (passes(isLoaded(), '订单信息尚未加载，请稍后再试')) await kit.submitOrder<Answer>({ check, send, onCreated, onRefused })
  }
}
