import { CheckTrainStandard, CheckTrainTransferStandard } from '@/common/endpoints/train/booking'
import type { StandardTerms, TrainVerdict } from '@/common/endpoints/train/bookingTypes'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { TrainFormSteps, TrainOrder } from './trainOrder'
import { asTicketHolder, setValidataParam } from './trains'
import { findTraveller, judge, objection } from './travellers'

/** Where the order that this one supplements sets out. */
function firstStation(rechargeBookingInfo: string): string | undefined {
  try {
    return JSON.parse(rechargeBookingInfo).DepStationQuanPin
  }
  catch {
    return undefined
  }
}

/** Has the seats and the travellers of a business trip judged by the travel standard. `ownTerms`: what only this form sends. */
export function trainStandardMixin(kit: OrderFormKit, order: TrainOrder, steps: TrainFormSteps, ownTerms?: () => StandardTerms) {
  function validataStandard(clearMessages = true) {
    if (!kit.isTravelBussiness) return
    const { passengerList, legs, TopspeedTicketId } = order
    if (!passengerList.length) {
      kit.clearVerdict()
      return takeVerdict({})
    }
    // Whom the railway or the member's permissions bar stays so until those are asked again.
    const judgedHere = passengerList.filter(({ Usable, Pass12306 }) => Usable !== false && Pass12306 !== false)
    if (clearMessages) for (const traveller of judgedHere) traveller.Message = ''
    kit.simplePassengerList = passengerList.map(asTicketHolder)
    const terms: StandardTerms = {
      CustomerIds: passengerList.flatMap(({ CustomerId }) => CustomerId || []),
      BookPassengerList: kit.simplePassengerList,
      ExternalIdList: kit.applicationIds,
      UsedCoupons: kit.usedCoupons,
      TopspeedTicketId,
      ...ownTerms?.(),
    }
    if (order.trainIsTransfer) {
      return kit.checkStandard(CheckTrainTransferStandard, { ...terms, TrainTransferList: legs.map(setValidataParam) }, takeVerdict)
    }
    const [leg] = legs
    const train = setValidataParam({ ...leg, DepCode: firstStation(order.rechargeBookingInfo) || leg.DepCode })
    return kit.checkStandard(CheckTrainStandard, { ...terms, ...train, RepairOrderSerialNo: leg.RepairOrderSerialNo }, takeVerdict)
  }

  function takeVerdict({ IsCanSelfPay, ExceedPrice, BreakRuleList, BreakRuleReasonInfos, IsUseZorvelApproval, ...reply }: TrainVerdict) {
    const passengers = reply.PassengerList ?? []
    kit.isCanSelfPaid = order.mayPayExcess && !!IsCanSelfPay
    kit.takeVerdict({ overAmount: ExceedPrice, rules: BreakRuleList, reasons: BreakRuleReasonInfos, passengers, IsUseZorvelApproval })
    for (const { BookMsg, IsCanBook = false, NeedTravelForm, ...named } of passengers) {
      const traveller = findTraveller(order, named)
      if (traveller) judge(traveller, { IsCanBook, NeedTravelForm, ...objection(BookMsg) })
    }
    steps.getPrice()
  }

  return { validataStandard }
}
