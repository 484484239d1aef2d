import { computed, reactive, toRefs, watch } from 'vue'
import { onLoad, onShow } from '@/kit/page'
import { showRules } from '@/components/plane/BackChangeRulePage'
import { turn } from '@/mixins/orderForm/entries'
import { flightStandardMixin } from '@/mixins/orderForm/v1/tickets'
import { ruleParamsOf } from '../../order/legs'
import { wayNames } from '../../order/priceRules'
import { bookingMixin, type FormKind } from './booking'
import { passengersMixin } from './passengers'
import { isGift } from './priceDetail'
import { flightSubmission1Mixin } from './flightSubmission1'
import { submitInfoMixin } from './submitInfo'

/** The first generation's form for flights at home: one way or there and back, with or without the finance system. */
export function flightFormMixin(kind: FormKind) {
  const { kit, booking } = bookingMixin(kind)
  const hasCabins = booking.legs.every(({ seat }) => seat.PolicyId)
  const standard = flightStandardMixin(kit, {
    passengers: () => booking.planeSelPassengerList,
    legs: () => booking.legs.map(leg => ({ ...leg.seat, InsuranceIds: booking.insuranceIdsOf(leg) })),
  })
  const flights = () => booking.legs.map(({ flight }) => flight)
  const { areCorrected, checkStandard, ...passengers } = passengersMixin(kit, booking, standard, flights)
  // It names the coupon, whoever has chosen it.
  watch(() => kit.couponId, checkStandard)
  const { getSubmitOrderInfo, getRefundRules } = submitInfoMixin(kit, booking, checkStandard)

  const choices = () => Object.fromEntries(booking.insurances.filter(one => !isGift(one)).map(one => [one.InsuranceId, !!one.IsSelect]))
  kit.keepFields(booking, ['contactPhone'])
  kit.keepFields(booking, ['OtherReson'])
  kit.keep('insurances', choices, (chosen) => {
    for (const one of booking.insurances) if (!one.IsMustBuy && one.InsuranceId in chosen) one.IsSelect = !!chosen[one.InsuranceId]
    return void checkStandard()
  }, turn.loaded, true)

  onLoad(() => hasCabins ? getSubmitOrderInfo() : undefined)

  onShow(() => areCorrected() ? checkStandard() : undefined)

  function selectInsurance(index: number) {
    const insurance = booking.insurances[index]
    if (!insurance || insurance.IsMustBuy || isGift(insurance)) return
    insurance.IsSelect = !insurance.IsSelect
    return checkStandard()
  }

  /** One way has a page for its rules. */
  const checkRefundRule = () => showRules(ruleParamsOf(booking.legs[0]))

  return reactive({
    ...toRefs(booking),
    ...passengers,
    kit,
    hasCabins,
    ruleData: computed(() => booking.legs.flatMap(({ rules, lineType }) => rules ? [{ ...rules, lineType: wayNames[lineType] }] : [])),
    getRefundRules,
    checkRefundRule,
    selectInsurance,
    submitPlaneOrder: flightSubmission1Mixin(kit, booking, standard),
  })
}
export type FlightForm1 = ReturnType<typeof flightFormMixin>

export const FlightWriteOrderDcPage = () => flightFormMixin({})
export const FlightWriteOrderWfPage = () => flightFormMixin({ isRoundTrip: true })
export const FlightFinanceWriteOrderDcPage = () => flightFormMixin({ isFinance: true })
export const FlightFinanceWriteOrderWfPage = () => flightFormMixin({ isRoundTrip: true, isFinance: true })
