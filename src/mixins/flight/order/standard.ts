import { type FlightCheck, type FlightCheckParams, ValidateFlightOrder } from '@/common/endpoints/flight/cabins'
import { cabinGone } from '@/common/endpoints/flight/orderForm'
import { Confirm } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { type Envelope, messageOf } from '@/common/request'
import { pick } from '@/common/utils/pick'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { FlightFormSteps, FlightOrder } from './flightOrder'
import { addOnsOf, insuranceIdsOf, type Leg, seatKeyOf } from './legs'
import { findTraveller } from './travellers'

/** Tells that the cabin is gone, and leaves the form. `reloads`: the page below loads its cabins again. */
export function leaveGoneCabin(kit: OrderFormKit, reply: Envelope, button: string, reloads: boolean) {
  void Confirm('提示', messageOf(reply) ?? '', button, '', false, () => {
    if (reloads) globalData.reloadSeatList = true
    kit.backDetail()
  })
}

/** Has the cabins and the travellers of a business trip judged by the travel standard. */
export function flightStandardMixin(kit: OrderFormKit, order: FlightOrder, steps: FlightFormSteps) {
  function validataStandard(clearMessages = true) {
    if (!kit.isTravelBussiness) return
    if (!order.passengerList.length) {
      kit.clearVerdict()
      return takeVerdict({})
    }
    if (clearMessages) for (const traveller of order.passengerList) traveller.Message = ''
    kit.simplePassengerList = order.passengerList.map(({ Id, CustomerId, Name, CustomerName }) =>
      ({ Id, CustomerId: CustomerId ?? '', Name: Name || CustomerName || '' }))
    return kit.checkStandard(ValidateFlightOrder, checkParams(), takeVerdict, (reply) => {
      if (reply.Code === cabinGone) leaveGoneCabin(kit, reply, '知道了', true)
      return reply.Code === cabinGone
    })
  }

  const legParams = (leg: Leg) =>
    ({ ...seatKeyOf(leg), ...pick(leg.seat, ['SeatPrice', 'SeatName']), InsuranceIds: insuranceIdsOf(leg, order.insurances) })

  function checkParams(): FlightCheckParams {
    const [out, back] = order.legs
    return {
      DepartParams: { ...legParams(out), ...addOnsOf(out) },
      BackParams: back ? legParams(back) : {},
      IsValidateTravelStandard: true,
      IsInternational: false,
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

  function takeVerdict({ ExceedPrice, BreakRuleList, BreakRuleReasonInfos, PassengerList, IsUseZorvelApproval }: FlightCheck) {
    const passengers = PassengerList ?? []
    kit.takeVerdict({ overAmount: ExceedPrice, rules: BreakRuleList, reasons: BreakRuleReasonInfos, passengers, IsUseZorvelApproval })
    kit.needTravelForm = Math.max(0, ...passengers.map(({ NeedTravelForm }) => NeedTravelForm ?? 0))
    if (passengers.length) kit.generateNeedTravelFormOfPassengerList(passengers)
    for (const { BookMsg, IsCanBook = false, NeedTravelForm, ...named } of passengers) {
      const traveller = findTraveller(order, named)
      if (traveller) Object.assign(traveller, { IsCanBook, NeedTravelForm, ...BookMsg && { Message: BookMsg } })
    }
    steps.getTotalPrice()
  }

  return { validataStandard }
}
