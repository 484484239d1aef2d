import {
  FICreateFlightOrder,
  FIGetFlightOrderSubmitInfo,
  FIValidateFlightOrder,
} from '../../../src/common/endpoints/flight/internationalOrder'
import { cabinGone } from '../../../src/common/endpoints/flight/orderForm'
import { addOnPayTypes, type LegOrder, type OrderTerms, type SubmitInfo } from '../../../src/common/endpoints/flight/orderFormTypes'
import type { InternationalTrip } from '../../../src/common/endpoints/flight/segments'
import type { NamedTraveller } from '../../../src/common/endpoints/orderForm/types'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { insurancesOf } from '../flightBooking/cases'
import { placeFlightOrder, type Sale } from '../flightBooking/place'
import { mostTravellers, termsOf } from '../flightBooking/submitInfo'
import type { Member } from '../members/members'
import { verdictOf } from '../orderForm/verdict'
import { findOfferAbroad, type OfferAbroad } from './offers'
import type { Flights } from './timetable'
import { segmentsAbroadOf } from './views'

const gone = () => refuse('该航班的价格已失效，请重新选择', cabinGone)
const passport = { types: [2], message: '请使用护照预订' }
const seatNamesOf = (flights?: Flights) => flights && [...new Set(flights.map(({ cabin }) => cabin))].join('+')

/** An order form's trip has the time of departure, and its day as the card shows it. */
const bookedTripOf = (trip?: InternationalTrip): InternationalTrip | undefined => {
  if (!trip) return undefined
  const { DepartDate: DepartTime, DepartWeek: week, ...others } = trip
  return { ...others, DepartTime, DepartTimeMD: DepartTime?.slice(5, 10), week }
}

function bookedTripsOf(journey: OfferAbroad['journey']) {
  const { GoTripSegmentInfo, BackTripSegmentInfo } = segmentsAbroadOf(journey)
  return { GoTripSegmentInfo: bookedTripOf(GoTripSegmentInfo), BackTripSegmentInfo: bookedTripOf(BackTripSegmentInfo) }
}

export const submitInfoAbroadOf = (world: World, member: Member, offer: OfferAbroad, isBusiness: boolean): SubmitInfo => ({
  ...termsOf(world, member, [], isBusiness),
  ...bookedTripsOf(offer.journey),
  VerificationCondition: { IdentityTypes: passport.types, VerificationTips: passport.message },
  ProductInfo: {
    MaxBookCount: mostTravellers,
    SalsePrice: offer.fare,
    TaxFee: offer.tax,
    GoSeatNames: seatNamesOf(offer.go),
    BackSeatNames: seatNamesOf(offer.back),
  },
})

/** Abroad the standard limits the class and not the price, so there is no excess that a traveller could pay. */
export function judgeAbroad(world: World, member: Member, { cabins }: Pick<OfferAbroad, 'cabins'>, travellers: NamedTraveller[]) {
  const overPrice = cabins.some(cabin => cabin !== 'Y') ? travellers : []
  return { excess: 0, verdict: verdictOf(world, member, { productType: 5, travellers, overPrice, priceRuleName: '舱位超出差旅标准（限经济舱）' }) }
}

/** `insured`: the insurances of each direction, when they differ. */
export function createOrderAbroad(world: World, member: Member, request: LegOrder & OrderTerms, insured?: (number[] | undefined)[]) {
  const offer = findOfferAbroad(world, request)
  if (!offer) return gone()
  const { go, back } = offer
  const count = request.BookPassengerList.length
  const whole = back ? '(往返)' : ''
  const lines: Sale['lines'] = [
    { kind: 'airFare', name: `成人机票${whole}`, price: offer.fare, count },
    { kind: 'airFare', name: `税费${whole}`, price: offer.tax, count },
  ]
  for (const [index, way] of (back ? ['(去程)', '(返程)'] : ['']).entries()) {
    for (const id of insured?.[index] ?? request.InsuranceIds ?? []) {
      const insurance = insurancesOf([]).find(({ InsuranceId }) => InsuranceId === id)
      if (!insurance) return refuse('所选保险已下架')
      const { InsuranceName, SalsePrice: price, PayType } = insurance
      lines.push({ kind: 'insurance', name: `${InsuranceName}${way}`, price, count, isPersonal: PayType === addOnPayTypes.personal })
    }
  }
  return placeFlightOrder(world, member, request, {
    details: { way: back ? 'roundTrip' : go.length > 1 ? 'connecting' : 'oneWay', flights: [...go, ...back ?? []], flightsOut: go.length },
    isInternational: true,
    lines,
    certificates: passport,
    judge: () => judgeAbroad(world, member, offer, request.BookPassengerList),
    take: () => [],
  })
}

answer(FIGetFlightOrderSubmitInfo, ({ DepartParams = {}, IsTravelBussiness }, { world, member }) => {
  const offer = findOfferAbroad(world, DepartParams)
  return offer ? okFields(submitInfoAbroadOf(world, member, offer, IsTravelBussiness !== 0)) : gone()
})

answer(FIValidateFlightOrder, ({ DepartParams = {}, BookPassengerList = [] }, { world, member }) => {
  const offer = findOfferAbroad(world, DepartParams)
  if (!offer) return gone()
  const { priceRule, ...verdict } = judgeAbroad(world, member, offer, BookPassengerList).verdict
  return okFields(verdict)
})

answer(FICreateFlightOrder, (order, { world, member }) => {
  if (!('BackParams' in order)) return createOrderAbroad(world, member, order)
  const { DepartParams, BackParams, ...terms } = order
  return createOrderAbroad(world, member, { ...DepartParams, ...terms }, [DepartParams.InsuranceIds, BackParams.InsuranceIds])
})
