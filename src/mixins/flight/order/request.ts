import { deployment } from '@/common/deployment'
import { CreateFlightOrder, CreateReturnFlightOrder } from '@/common/endpoints/flight/orderForm'
import type { LegOrder } from '@/common/endpoints/flight/orderFormTypes'
import { ask } from '@/common/request'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { FlightOrder } from './flightOrder'
import { addOnsOf, insuranceIdsOf, type Leg, seatKeyOf } from './legs'

/** Creates the order from the form as it is now. */
export function sendOrder(kit: OrderFormKit, order: FlightOrder) {
  const { legs: [out, back], IsPrivilegeStaffs } = order
  const { ApprovalerInfos, UsedCoupons, ...travelFields } = kit.orderFields({ withoutCostCenter: kit.refId === deployment.entryApplyRefId })
  const hasApplications = kit.isTravelBussiness && (kit.needTravelForm > 0 || (!back && kit.privilegeStaffShowTravelForm))
  const coupon = UsedCoupons.length ? { CouponIds: UsedCoupons.map(({ CouponId }) => CouponId), UsedCoupons } : {}
  const terms = { ApprovalerInfos, IsPrivilegeStaffs, IsSelfPaid: kit.isSelfPaid }

  const orderOf = (leg: Leg): LegOrder => ({
    ...seatKeyOf(leg),
    ...travelFields,
    ...kit.financeFields(),
    ContactPhone: order.contactPhone,
    InsuranceIds: insuranceIdsOf(leg, order.insurances),
    ExternalBusinessOrderIds: hasApplications ? kit.applicationIds : [],
    BookPassengerList: order.passengerList,
    IsPrivilegeStaffs,
  })

  if (back) {
    return ask(CreateReturnFlightOrder, { ...terms, DepartParams: { ...orderOf(out), UsedCoupons, ...coupon }, BackParams: orderOf(back) })
  }
  const DepartParams = { PolicyId: out.seat.PolicyId }
  return ask(CreateFlightOrder, { ...terms, ...orderOf(out), ...addOnsOf(out), ...coupon, DepartParams, ContactName: '' })
}
