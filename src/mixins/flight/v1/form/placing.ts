import { cabinGone } from '@/common/endpoints/flight/orderForm'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { couponRefused } from '@/common/endpoints/hotel/booking'
import { inform } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { type Envelope, messageOf } from '@/common/request'
import type { BookingValidation } from '@/mixins/orderForm/v1/bookingValidation'
import { passes } from '@/mixins/orderForm/passes'
import type { OrderCommitment } from '@/mixins/orderForm/submission'
import { leaveGoneCabin, type Seats } from './wayBack'

type Answer = Envelope & CreatedFlightOrder

interface Placing {
  seats: Seats
  isLoaded(): boolean
  commitment(): OrderCommitment
  check(): boolean
  send(): Promise<Answer | undefined>
  isPayable(created: CreatedFlightOrder): unknown
  payQuery?: { CreateOrder: boolean }
}

/** Gives the tap on "支付". */
export function placingMixin(kit: BookingValidation, { seats, isLoaded, isPayable, payQuery, ...steps }: Placing) {
  const onCreated = (created: CreatedFlightOrder) => kit.openOrder(created.OrderSerialNo ?? '', isPayable(created), payQuery)

  function onRefused(reply: Envelope) {
    if (reply.Code === cabinGone) leaveGoneCabin(kit, seats, reply)
    else if (reply.Code === couponRefused) void inform(messageOf(reply))
    else tellRefusal(reply)
  }

  return async function submitPlaneOrder() {
    if (passes(isLoaded(), '订单信息尚未加载，请稍后再试')) await kit.submitOrder<Answer>({ ...steps, onCreated, onRefused })
  }
}
