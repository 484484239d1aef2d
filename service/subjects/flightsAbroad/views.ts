import type { Itinerary } from '../../../src/common/endpoints/flight/internationalList'
import type { InternationalRules, TripRules } from '../../../src/common/endpoints/flight/rules'
import type { InternationalTrip } from '../../../src/common/endpoints/flight/segments'
import { flyingText } from '../flightOrders/product'
import { carrierOf, internationalTripOf } from '../flightOrders/segments'
import { feeSharesAbroad, type Journey, type OfferAbroad } from './offers'
import { type Flights, lastOf, stopsOf } from './timetable'

export function itineraryOf(flights: Flights): Itinerary {
  const [first, last] = [flights[0], lastOf(flights)]
  return {
    airline: first.airline,
    airlineLogo: carrierOf(first).AirlineLogo,
    flightNoList: flights.map(({ flightNo }) => flightNo),
    share: !!first.operatedAs,
    departTime: first.departs.format('HH:mm'),
    departAirport: first.from.name,
    departTerminal: first.from.terminal,
    arriveTime: last.arrives.format('HH:mm'),
    arriveAirport: last.to.name,
    arriveTerminal: last.to.terminal,
    lastTime: flyingText(first, last).replace('小时', 'h').replace('分', 'm'),
    transferNum: flights.length - 1,
    transferCitys: flights.slice(1).map(({ from }) => from.city),
    stopNum: stopsOf(flights).length,
    stopCitys: stopsOf(flights),
    crossDays: last.arrives.startOf('day').diff(first.departs.startOf('day'), 'day'),
    simpleArriveDate: last.arrives.format('MM-DD'),
    // Each direction counts from 1.
    searchFlightCodeList: flights.map(({ flightNo }, index) => ({ index: index + 1, searchFlightCode: flightNo })),
  }
}

function tripOf(flights: Flights): InternationalTrip {
  const trip = internationalTripOf(flights)
  const FlightList = flights.map((flight, index) => {
    const { ShareFlightNo, ShareAirline, ShareAirlineLogo } = carrierOf(flight)
    return {
      ...trip.FlightList![index]!,
      HaveMeal: index < 2 ? !index : undefined,
      ...ShareFlightNo && { IsShare: true, FlightNo: ShareFlightNo, Airline: ShareAirline, AirlineLogo: ShareAirlineLogo },
      ...flight.stopCity && { IsStop: true, StopCityInfo: { StopCityName: flight.stopCity, StopTimes: '1小时' } },
    }
  })
  return { ...trip, FlightList }
}

export const segmentsAbroadOf = ({ go, back }: Journey) => ({ GoTripSegmentInfo: tripOf(go), BackTripSegmentInfo: back && tripOf(back) })

const nameOf = ({ from, to }: Flights[0]) => `${from.city}-${to.city}`

export function rulesAbroadOf({ go, back, fare, luggage, isExpired }: OfferAbroad): InternationalRules {
  const CabinClassInfoList = [...go, ...back ?? []].map(flight => ({ SegmentNameDesc: nameOf(flight), CabinClassDesc: flight.cabin }))
  if (isExpired) return { GoTripRulesInfo: { BaggageAllowanceList: [] }, CabinClassInfoList }

  const fee = (Content: string, share: number) => ({ Content, PriceDesc: `￥${Math.round(fare / (back ? 2 : 1) * share)}/人` })
  const unused = (share: number) => ({ UsedType: 1, ContentInfoList: [fee('起飞前', share), fee('起飞后', 2 * share)] })
  const rulesOf = (flights: Flights): TripRules => ({
    RefundCheckInfo: {
      SegmentNameDesc: `${flights[0].from.city}-${lastOf(flights).to.city}`,
      RefundInfoList: [unused(feeSharesAbroad.refund), { UsedType: 2, ContentInfoList: [{ Content: '', PriceDesc: '' }] }],
      CheckInfoList: [unused(feeSharesAbroad.change)],
    },
    BaggageAllowanceList: flights.map((flight, index) => ({
      SegmentInfo: nameOf(flight),
      CarryOnBaggageDecs: index ? '' : '1件，不超过7公斤',
      CheckedBaggageDecs: `${luggage}，每件不超过23公斤`,
    })),
  })
  return { GoTripRulesInfo: rulesOf(go), BackTripRulesInfo: back && rulesOf(back), CabinClassInfoList }
}
