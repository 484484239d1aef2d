import { inChannel } from '@/common/channels'
import { CreateFlightOrder, CreateReturnFlightOrder } from '@/common/endpoints/flight/orderForm'
import type { LegOrder } from '@/common/endpoints/flight/orderFormTypes'
import { ask } from '@/common/request'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { FlightOrder } from './flightOrder'
import { addOnsOf, insuranceIdsOf, type Leg, seatKeyOf } from './legs'

/** What the forms of all generations say of each leg as it is now. The coupon goes with the first. */
export function orderPartsOf(kit: OrderFormKit, order: FlightOrder) {
  const [out, back] = order.legs
  const withoutCostCenter = inChannel('flightsWithoutCostCenter', kit.refId)
  const { ApprovalerInfos, UsedCoupons, ...travelFields } = kit.orderFields({ withoutCostCenter })
  const coupon = UsedCoupons.length ? { CouponIds: UsedCoupons.map(({ CouponId }) => CouponId), UsedCoupons } : {}

  const orderOf = (leg: Leg): LegOrder => ({
    ...seatKeyOf(leg),
    ...travelFields,
    ...kit.financeFields(),
    ContactPhone: order.contactPhone,
    InsuranceIds: insuranceIdsOf(leg, order.insurances),
    ExternalBusinessOrderIds: kit.orderedApplications(),
    BookPassengerList: kit.travellers,
  })

  const terms = { ApprovalerInfos, IsTravelBussiness: kit.isTravelBussiness }
  if (back) return { roundTrip: { ...terms, DepartParams: { ...orderOf(out), UsedCoupons, ...coupon }, BackParams: orderOf(back) } }
  return { oneWay: { ...terms, ...orderOf(out), ...coupon, DepartParams: { PolicyId: out.seat.PolicyId }, ContactName: '' } }
}

export function sendOrder(kit: OrderFormKit, order: FlightOrder) {
  const { legs: [out], IsPrivilegeStaffs } = order
  const { oneWay, roundTrip } = orderPartsOf(kit, order)
  const terms = { IsPrivilegeStaffs, IsSelfPaid: kit.isSelfPaid }
  if (oneWay) return ask(CreateFlightOrder, { ...oneWay, ...terms, ...addOnsOf(out) })
  return ask(CreateReturnFlightOrder, {
    ...roundTrip,
    ...terms,
    DepartParams: { ...roundTrip.DepartParams, IsPrivilegeStaffs },
    BackParams: { ...roundTrip.BackParams, IsPrivilegeStaffs },
  })
}
