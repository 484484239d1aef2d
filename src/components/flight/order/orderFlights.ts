import { filled } from '@/common/endpoint'
import type { ApprovalBasis, BasisLine, BookedFlights } from '@/common/endpoints/flight/order'
import type { FlightRuleParams } from '@/common/endpoints/flight/rules'
import type { FlightSegments } from '@/common/endpoints/flight/segments'
import { initSegmentsInfo } from '../segments/format'

/** The newest detail keeps its flights in `TravelInfo`, the others beside the reply's code. */
export type FlightSource = BookedFlights & { FlightTravelType?: number, TravelInfo?: BookedFlights }
export const flightsIn = (source: FlightSource) => filled(source.TravelInfo) ?? source

function firstFlightOf({ FlightList, DepartCityName, ArriveCityName, SeatName, SeatDiscount, MealDesc }: FlightSegments = {}) {
  const flight = FlightList?.[0]
  const cities = { OrgCity: DepartCityName, DstCity: ArriveCityName }
  return flight && initSegmentsInfo({ ...flight, ...cities, SeatName, SeatDiscount, MealDesc: MealDesc || flight.MealDesc })
}

export function bookedFlights(source: FlightSource) {
  const { FlightSegments, BackFlightSegments } = flightsIn(source)
  const back = firstFlightOf(BackFlightSegments)
  const ownWay = Number(source.FlightTravelType ?? 0)
  // An order for the way back may name no other flight.
  const firstWay = ownWay === 2 && !back ? 2 : Math.min(ownWay, 1)
  return [
    { travel: FlightSegments?.ArriveCityName ? firstFlightOf(FlightSegments) : undefined, lineType: firstWay },
    { travel: back, lineType: 2 },
  ].flatMap(({ travel, lineType }) => travel ? [{ travel, lineType }] : [])
}

/** What the order is for: it may name the flight out beside its own way back. One for both directions stands for the way out. */
export function ownSegments(source: FlightSource) {
  const { FlightSegments, BackFlightSegments } = flightsIn(source)
  const back = filled(BackFlightSegments) ?? FlightSegments
  return [FlightSegments, FlightSegments, back, FlightSegments][Number(source.FlightTravelType ?? 0)]
}

/** An order has the rules of its own direction. */
export function ruleParamsOf(source: FlightSource): FlightRuleParams | undefined {
  const segments = ownSegments(source)
  if (!segments) return undefined
  const { MRQueryKey, ArriveAirportCode, DepartAirportCode, DepartDate, AirlineCode, SeatCode: ClassCode, SeatPrice, Luggage } = segments
  return { MRQueryKey, ArriveAirportCode, DepartAirportCode, DepartDate, AirlineCode, ClassCode, SeatPrice, Luggage }
}

/** The way out and the way back, each with its reasons; none at all when no flight is recommended. */
export function recommendedFlights({ MinAllFlightAndSeats: trips = [], ApprovalBasieInfos, BackApprovalBasieInfos }: ApprovalBasis = {}) {
  const out = trips.findLast(({ TravelType }) => TravelType === 0 || TravelType === 1)
  const outFlight = out?.FlightList?.[0] && { ...out.FlightList[0], OrgCity: out.DepartCityName, DstCity: out.ArriveCityName }
  const backFlight = trips.findLast(({ TravelType }) => TravelType === 2)?.FlightList?.[0]
  const directions = [
    { travel: initSegmentsInfo(outFlight), lineType: out?.TravelType ?? 0, lines: ApprovalBasieInfos },
    { travel: initSegmentsInfo(backFlight), lineType: 2, lines: BackApprovalBasieInfos },
  ]
  return directions.some(({ travel }) => travel) ? directions : []
}

const tags = ['Tag1', 'Tag2', 'Tag3'] as const

/** The first placeholder of each tag gives way to its value, in red. */
export const basisMarkup = (line: BasisLine) =>
  tags.reduce((text, tag) => text.replace(`$$${tag}$$`, () => `<span style="color:#FA2C2C">${line[tag] ?? ''}</span>`), line.Desc)
