/*
 * Derives fares per passenger and per direction from an order's ticket lines, and builds the fee
 * and baggage rules shown for connecting and international orders. Fees are shares of these fares,
 * rounded to whole yuan. International orders get rules for each direction, other orders rules for
 * each flight.
 */
import type { InternationalRules, TransferRules } from '../../../src/common/endpoints/flight/rules'
import type { World } from '../../machinery/world'
import { feeSharesAbroad } from '../flightsAbroad/offers'
import { orderWithNo } from '../orders/orders'
import { type Order, type OrderTraveller, sumOf } from '../orders/record'
import { ticketLinesFor } from '../orders/tickets'
import { type BookedFlight, directionsOf } from './product'

/** Of one passenger, without taxes. */
export const fareOf = (order: Order<'flight'>, traveller = order.travellers.find(({ movedTo }) => !movedTo)!) =>
  sumOf(ticketLinesFor(order, [traveller]).filter(({ name }) => !/机建|燃油|税/.test(name)))

/**
 * A round trip has two directions and any other trip one, however many flights it has: 1960 there
 * and back gives 980, while 1680 with a connection stays 1680.
 */
export const directionFareOf = (order: Order<'flight'>, traveller?: OrderTraveller) =>
  fareOf(order, traveller) / directionsOf(order.details).length

const legsOf = (flights: BookedFlight[]) =>
  flights.map(({ from, to, cabin }) => ({ DepartCity: from.city, ArriveCity: to.city, SeatClassName: cabin }))

/** What the rules of a connecting or an international order add to the usual ones. The key of an order's rules is its number. */
export function rulesByLegOf(world: World, key: string): InternationalRules & { ProducInformation?: TransferRules } {
  const order = orderWithNo(world, key, 'flight')
  // A key that belongs to no order adds nothing to the usual rules.
  if (!order) return {}
  const { flights, way, flightsOut = 1 } = order.details
  // Without a traveller given, the fare is that of the first one who hasn't been moved to another
  // order.
  const fee = (share: number) => `￥${Math.round(directionFareOf(order) * share)}/人`
  const legs = legsOf(flights)

  if (order.isInternational) {
    const names = legs.map(leg => `${leg.DepartCity}-${leg.ArriveCity}`)
    const fees = (share: number) => [
      { UsedType: 1, ContentInfoList: [{ Content: '起飞前', PriceDesc: fee(share) }] },
      { UsedType: 2, ContentInfoList: [{ Content: '', PriceDesc: '' }] },
    ]
    const { refund, change } = feeSharesAbroad
    // The parameter hides the outer names on purpose of scope: each call sees only the segments of
    // its own direction.
    const rulesOf = (names: string[]) => ({
      RefundCheckInfo: { SegmentNameDesc: names.join('，'), RefundInfoList: fees(refund), CheckInfoList: fees(change) },
      BaggageAllowanceList: names.map(SegmentInfo => ({ SegmentInfo, CheckedBaggageDecs: '2件，每件不超过23公斤' })),
    })
    // The names run parallel to the flights, so flightsOut splits them too: 2 of 4 gives two
    // segments each way. A trip that isn't a round trip has all of them under the way out.
    return {
      GoTripRulesInfo: rulesOf(way === 'roundTrip' ? names.slice(0, flightsOut) : names),
      BackTripRulesInfo: way === 'roundTrip' ? rulesOf(names.slice(flightsOut)) : undefined,
      CabinClassInfoList: legs.map((leg, index) => ({ SegmentNameDesc: names[index]!, CabinClassDesc: leg.SeatClassName })),
    }
  }

  // Passes the fare of the whole trip, not of a direction, because transferRulesOf does its own
  // division by flights.
  return { ProducInformation: transferRulesOf(flights, fareOf(order)) }
}

export function transferRulesOf(flights: BookedFlight[], fare: number): TransferRules {
  const legs = legsOf(flights)
  // Spreads the fare evenly over the flights: 1680 for two gives ￥168 for a refund at 0.2 and ￥84
  // for a change at 0.1.
  const from = (share: number) => [{ PriceDesc: `￥${Math.round(fare * share / flights.length)}/人起` }]
  const costs = { RefundCostInfos: from(0.2), ChangeCostInfos: from(0.1) }
  return {
    FlightInformation: { FlightInformationSegments: legs },
    ChangeAndRefundRule: { ChangeAndRefundRuleInfos: legs.map(leg => ({ ...leg, ...costs })) },
    BaggageAllowanceInfoDetail: { BaggageAllowanceDetails: legs.map(leg => ({ ...leg, LuggageCond: ['免费托运行李20KG'] })) },
  }
}
