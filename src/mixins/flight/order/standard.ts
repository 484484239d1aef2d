import { emitEvent } from '@/kit/events'
import { type FlightCheck, type FlightCheckParams, ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import { cabinGone } from '@/common/endpoints/flight/orderForm'
import { inform } from '@/common/feedback'
import { type Envelope, messageOf } from '@/common/request'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { FlightFormSteps, FlightOrder } from './flightOrder'
import { addOnsOf, checkedLegOf } from './legs'

/** Tells that the cabin is gone, and leaves the form. `reloads`: the page below loads its cabins again. */
export function leaveGoneCabin(kit: OrderFormKit, reply: Envelope, button: string, reloads: boolean) {
  void inform(messageOf(reply), button).then(() => {
    if (reloads) emitEvent('cabinGone')
    kit.backDetail()
  })
}

/** Where a form has its cabins checked, and how it names them. */
export interface CheckedCabins extends Pick<FlightCheckParams, 'DepartParams' | 'BackParams' | 'IsInternational'> {
  endpoint: typeof ValidateFlightOrder
}

const cabinsWithAddOns = ({ legs: [out, back], insurances }: FlightOrder): CheckedCabins => ({
  endpoint: ValidateFlightOrder,
  DepartParams: { ...checkedLegOf(out, insurances), ...addOnsOf(out) },
  BackParams: back ? checkedLegOf(back, insurances) : {},
  IsInternational: false,
})

/** Has the cabins and the travellers of a business trip judged by the travel standard. */
export function flightStandardMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps, cabinsOf = cabinsWithAddOns) {
  function validataStandard() {
    if (!kit.isTravelBussiness || order.isSellOut) return
    if (!order.passengerList.length) {
      kit.clearVerdict()
      return takeVerdict({})
    }
    kit.simplePassengerList = order.passengerList.map(({ Id, CustomerId, Name, CustomerName }) =>
      ({ Id, CustomerId: CustomerId ?? '', Name: Name || CustomerName || '' }))
    const { endpoint, ...cabins } = cabinsOf(order)
    return kit.checkStandard(endpoint, { ...cabins, ...checkParams() }, takeVerdict, (reply) => {
      if (reply.Code === cabinGone) leaveGoneCabin(kit, reply, '知道了', true)
      return reply.Code === cabinGone
    })
  }

  function checkParams(): FlightCheckParams {
    return {
      IsValidateTravelStandard: true,
      IsValidateFlight: false,
      CustomerIds: order.passengerList.map(({ CustomerId }) => CustomerId),
      BookPassengerList: kit.simplePassengerList,
      ExternalId: kit.processInstanceId,
      ExternalIdList: kit.applicationIds,
      CouponIds: kit.usedCoupons.map(({ CouponId }) => CouponId),
      UsedCoupons: kit.usedCoupons,
      DepartDate: kit.externalParam.departDate,
    }
  }

  function takeVerdict({ ExceedPrice, BreakRuleList, BreakRuleReasonInfos, PassengerList: passengers, IsUseZorvelApproval }: FlightCheck) {
    kit.takeVerdict({ overAmount: ExceedPrice, rules: BreakRuleList, reasons: BreakRuleReasonInfos, passengers, IsUseZorvelApproval })
  }

  return { validataStandard }
}
