import dayjs from 'dayjs'
import type { World } from '../../machinery/world'
import { flightCities, type FlightCity } from '../cities/flightCities'
import { type Flights, flightsOn, flyingMinutes, lastOf, stopsOf } from './timetable'

/** What a search asks for; `returnDate` is empty for one way. */
export interface SearchAbroad {
  from: FlightCity
  to: FlightCity
  departDate: string
  returnDate: string
}

/** A row of a result. */
export interface Journey {
  key: string
  go: Flights
  back?: Flights
  /** The cheapest economy fare. */
  baseFare: number
}

/** A price of a journey, for one traveller. Its flights name their cabins. */
export interface OfferAbroad {
  policyId: string
  journey: Journey
  go: Flights
  back?: Flights
  /** The class of each flight. */
  cabins: string[]
  fare: number
  tax: number
  price: number
  luggage: string
  /** Its rules can no longer be had. */
  isExpired: boolean
}

const cabinNames: Record<string, string> = { Y: '经济舱', S: '超值经济舱', C: '商务舱', F: '头等舱' }
/** Of a direction's fare, before departure; afterwards twice as much. */
export const feeSharesAbroad = { refund: 0.2, change: 0.1 }
const cityWithoutFlights = '清迈'
const roundTrips = 25

export const keyOf = ({ from, to, departDate, returnDate }: SearchAbroad) => [from.id, to.id, departDate, returnDate].join('_')

export function journeysOf(world: World, search: SearchAbroad): Journey[] {
  const { from, to, departDate, returnDate } = search
  if ([from.name, to.name].includes(cityWithoutFlights)) return []
  const fareOf = (flights: Flights) => {
    const { flightNo, departs } = flights[0]
    const detours = flights.length - 1 + stopsOf(flights).length
    return 10 * Math.round(flyingMinutes(from, to) * (0.4 - 0.05 * detours) + Number(flightNo.slice(2)) * 7 % 31 + departs.day() * 3)
  }
  const journey = (go: Flights, back?: Flights): Journey => ({
    key: `${keyOf(search)}:${[...go, ...back ?? []].map(({ flightNo }) => flightNo).join('+')}`,
    go,
    back,
    baseFare: fareOf(go) + (back ? fareOf(back) - 200 : 0),
  })

  const out = flightsOn(world, from, to, dayjs(departDate))
  const home = returnDate ? flightsOn(world, to, from, dayjs(returnDate), true) : undefined
  const journeys = home
    ? Array.from({ length: roundTrips }, (_, n) => journey(out[n % out.length]!, home[(5 * n + Math.floor(n / out.length)) % home.length]))
    : out.map(go => journey(go))
  return journeys.filter(({ go, back }) => go[0].departs.isAfter(world.clock.now()) && !back?.[0].departs.isBefore(lastOf(go).arrives))
}

/** The journeys of the result that a key belongs to. */
export function journeysUnder(world: World, key = '') {
  const [fromId, toId, departDate = '', returnDate = ''] = key.split(':')[0]!.split('_')
  const [from, to] = [fromId, toId].map(id => flightCities.find(city => city.id === Number(id)))
  return from && to && dayjs(departDate).isValid() ? journeysOf(world, { from, to, departDate, returnDate }) : []
}

/** `first` is the class of the first flight, `others` that of the rest. */
const fares = [
  { id: 'flexible', first: 'Y', others: 'Y', times: 1.4, luggage: '2件' },
  { id: 'saver', first: 'Y', others: 'Y', times: 1, luggage: '1件' },
  { id: 'premium', first: 'S', others: 'Y', times: 1.8, luggage: '2件' },
  { id: 'business', first: 'C', others: 'C', times: 3, luggage: '2件' },
  { id: 'businessFlexible', first: 'C', others: 'C', times: 3.6, luggage: '3件' },
]
/** Flights that sell one class only. */
const onlyClass: Record<string, string> = { MU501: 'Y', CA503: 'C' }

export function offersAbroadOf(journey: Journey): OfferAbroad[] {
  const { key, go, back, baseFare } = journey
  const flights = [...go, ...back ?? []]
  const { flightNo } = go[0]
  return fares.filter(({ first }) => first === (onlyClass[flightNo] ?? first)).map(({ id, first, others, times, luggage }) => {
    const cabins = flights.map((_, index) => index ? others : first)
    const booked = flights.map((flight, index) => ({ ...flight, cabin: cabinNames[cabins[index]!]! }))
    const [fare, tax] = [10 * Math.round(baseFare * times / 10), 90 + 136 * flights.length]
    return {
      policyId: `${key}:${id}`,
      journey,
      go: booked.slice(0, go.length) as Flights,
      back: back && booked.slice(go.length) as Flights,
      cabins,
      fare,
      tax,
      price: fare + tax,
      luggage,
      isExpired: flightNo === 'CZ505' && id === 'businessFlexible',
    }
  })
}

/** None once the flight has left, or when the key is of another search. */
export function findOfferAbroad(world: World, { PolicyId, RedisKey }: { PolicyId?: string | number, RedisKey?: string }) {
  return journeysUnder(world, RedisKey ?? `${PolicyId}`).flatMap(offersAbroadOf).find(({ policyId }) => policyId === PolicyId)
}
