import type { AddOn, FlightSeatListParams, LegParams } from '../../../src/common/endpoints/flight/cabins'
import { type World, worldPart } from '../../machinery/world'
import type { BookedFlight } from '../flightOrders/product'
import { type Airport, flightCity } from './airports'
import { type Fare, faresOf } from './fares'
import { type Trip, tripsOn } from './timetable'

/** A cabin of a trip: the same from the list to the order. */
export interface Offer {
  /** Also the key of its rules. */
  policyId: string
  trip: Trip
  cabin: Fare
  seatsLeft: number
  /** Of a traveller, for all of the trip's flights. */
  airportTax: number
  fuelTax: number
}

/** Seats that orders hold, by `policyId`. */
const takenOf = worldPart(() => new Map<string, number>())

/** The often-used flight is full on Sundays. */
const isFull = ({ flights: [{ no, departs }] }: Trip) => no === 'NV1021' && departs.day() === 0

/** Also those that are sold out. */
export const offersOf = (world: World, trip: Trip) => faresOf(trip).map((cabin): Offer => {
  const policyId = `${trip.key}:${cabin.id}`
  const { length } = trip.flights
  const seats = world.has('flight: one seat left', policyId) ? 1 : cabin.seats
  const seatsLeft = isFull(trip) ? 0 : seats - (takenOf(world).get(policyId) ?? 0)
  return { policyId, trip, cabin, seatsLeft, airportTax: 50 * length, fuelTax: 20 * length }
})

export const cheapestOf = (offers: Offer[]): Offer | undefined =>
  offers.filter(({ seatsLeft }) => seatsLeft > 0).sort((one, other) => one.cabin.price - other.cabin.price)[0]

/** Keys read "route:what:day", where a result has its kind and a trip its flight numbers. */
function readKey(world: World, key: unknown) {
  const [route = '', what, day = ''] = String(key).split(':')
  const [from, to] = route.split('-').map(id => flightCity(id))
  return { route, what, day, trips: from && to && /^\d{4}-\d\d-\d\d$/.test(day) ? tripsOn(world, from, to, day) : [] }
}

/** The kinds of results. */
export const [withConnections, directOnly] = ['all', 'direct']

/** The trips of the result that a key belongs to. */
export function resultUnder(world: World, key?: string) {
  const { what, trips } = readKey(world, key)
  return trips.filter(({ flights }) => what !== directOnly || flights.length === 1)
}

export const findTrip = (world: World, { RedisKey, FlightNo, FlightTransferRedisKey: key }: FlightSeatListParams) =>
  resultUnder(world, key || RedisKey).find(trip => key ? trip.key === key : trip.flights.length === 1 && trip.flights[0].no === FlightNo)

/** None once the flight has left, or when the key is of another route or day. */
export function findOffer(world: World, { PolicyId, FlightInfoKey }: Pick<LegParams, 'PolicyId' | 'FlightInfoKey'>) {
  const { route, day, trips } = readKey(world, PolicyId)
  if (FlightInfoKey !== undefined && !(FlightInfoKey.startsWith(`${route}:`) && FlightInfoKey.endsWith(day))) return undefined
  const trip = trips.find(({ key }) => `${PolicyId}`.startsWith(key))
  return trip && offersOf(world, trip).find(({ policyId }) => policyId === PolicyId)
}

/** Why so many cannot have the offer, with the code of the check. It goes out as "2000". */
export function obstacleTo(offer: Offer | undefined, travellers = 1): { code: number, message: string } | undefined {
  if (!offer) return { code: 1, message: '航班信息已失效，请重新查询' }
  if (offer.cabin.obstacle) return offer.cabin.obstacle
  if (offer.seatsLeft <= 0) return { code: 3, message: '该舱位已售罄，请选择其他舱位' }
  if (offer.seatsLeft < travellers) return { code: 3, message: `该舱位仅剩${offer.seatsLeft}张，请选择其他舱位` }
}

/** Returns what gives the seats back. */
export function takeSeats(world: World, { policyId }: Offer, count: number) {
  returnSeats(world, policyId, -count)
  return () => returnSeats(world, policyId, count)
}

function returnSeats(world: World, policyId: string, count: number) {
  const taken = takenOf(world)
  taken.set(policyId, (taken.get(policyId) ?? 0) - count)
}

/** Of the chosen types, those that the cabin offers. */
export const addOnsOf = ({ cabin }: Offer, types: number[] = []): AddOn[] =>
  cabin.shown?.BundledSaleProductList?.filter(({ ProductType }) => types.includes(ProductType)) ?? []

const bookedAirport = ({ city, name, code, terminal }: Airport) => ({ city: city.name, name: name.replace('国际', ''), code, terminal })

/** As an order keeps them. */
export const bookedFlightsOf = ({ trip, cabin }: Offer) => trip.flights.map((flight): BookedFlight => ({
  flightNo: flight.no,
  airline: flight.airline.name,
  from: bookedAirport(flight.from),
  to: bookedAirport(flight.to),
  departs: flight.departs,
  arrives: flight.arrives,
  behind: flight.behind,
  cabin: cabin.name,
  discount: cabin.discount,
  plane: flight.plane,
  hasMeal: flight.hasMeal,
  stopCity: flight.stopCity,
  operatedAs: flight.operatedAs,
})) as [BookedFlight, ...BookedFlight[]]
