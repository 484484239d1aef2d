import { cabinGone } from '@/common/endpoints/flight/orderForm'
import type { CreatedFlightOrder } from '@/common/endpoints/flight/orderFormTypes'
import { inform } from '@/common/feedback'
import { type Envelope, messageOf } from '@/common/request'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import { passes } from '@/mixins/orderForm/passes'
import type { FlightOrder } from './flightOrder'
import { leaveGoneCabin } from './standard'

/** What the submission of a flight order begins and ends with, in every generation. */
export function outcomeMixin(kit: OrderFormKit, order: FlightOrder) {
  const hasTravellers = () => passes(order.passengerList.length, '请添加乘机人', '乘机人')

  const isFilledIn = () => kit.checkContactPhone(order.contactPhone)
    && kit.checkTravelInfo()
    && passes(!order.submitInfoData.TicketNotices?.length || order.isAgreement, '请阅读并同意购票须知及其他政策', '购票须知')

  function onRefused(reply: Envelope) {
    if (reply.Code === cabinGone) leaveGoneCabin(kit, reply, '重新选择', false)
    else void inform(messageOf(reply))
  }

  function leadOn({ OrderSerialNo, IsBoss, AuditStatus, CanPay }: CreatedFlightOrder) {
    const isAudited = IsBoss || AuditStatus !== 0
    kit.openCreatedOrder({ serialNo: OrderSerialNo, CanPay: isAudited && CanPay, payQuery: { CreateOrder: true } })
  }

  return { hasTravellers, isFilledIn, onRefused, leadOn }
}
