import { CheckTrainStandard, CheckTrainTransferStandard } from '@/common/endpoints/train/booking'
import type { StandardTerms, TrainVerdict } from '@/common/endpoints/train/bookingTypes'
import type { OrderFormKit } from '@/mixins/orderForm/orderFormKit'
import type { TrainFormSteps, TrainOrder } from './trainOrder'
import { asTicketHolder, setValidataParam } from './trains'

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
  function validataStandard() {
    if (!kit.isTravelBussiness) return
    const { passengerList, legs, TopspeedTicketId } = order
    if (!passengerList.length) {
      kit.clearVerdict()
      return takeVerdict({})
    }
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

  function takeVerdict(verdict: TrainVerdict) {
    kit.isCanSelfPaid = order.mayPayExcess && !!verdict.IsCanSelfPay
    kit.takeVerdict({
      overAmount: verdict.ExceedPrice,
      rules: verdict.BreakRuleList,
      reasons: verdict.BreakRuleReasonInfos,
      passengers: verdict.PassengerList,
      IsUseZorvelApproval: verdict.IsUseZorvelApproval,
    })
  }

  return { validataStandard }
}
