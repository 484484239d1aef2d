import type { Dayjs } from 'dayjs'
import type { ChangeNotice } from '../../../src/common/endpoints/flight/order'
import { changeStatusOf, expireChange } from '../orders/changes'
import { confirmAfter } from '../orders/life'
import { defineProduct, type Leg } from '../orders/products'
import { durationText } from '../orders/tickets'

export interface Airport {
  city: string
  /** "虹桥机场" */
  name: string
  code: string
  terminal: string
}

export interface BookedFlight {
  flightNo: string
  airline: string
  from: Airport
  to: Airport
  departs: Dayjs
  arrives: Dayjs
  /** Hours by which clocks are behind where it lands. */
  behind?: number
  cabin: string
  /** In tenths of the full fare. */
  discount?: number
  plane?: string
  hasMeal?: boolean
  stopCity?: string
  /** Of a shared flight: the number under which it is really flown. */
  operatedAs?: string
}

export interface FlightTrip {
  way: 'oneWay' | 'roundTrip' | 'connecting'
  flights: [BookedFlight, ...BookedFlight[]]
  /** How many flights of a round trip are the way out: one, unless this says otherwise. */
  flightsOut?: number
  /** What the travel policy would have recommended instead. */
  cheapest?: { fare: number, flights: FlightTrip['flights'] }
  notice?: ChangeNotice
  /** The order from which a change has split this one off. */
  parentNo?: string
}

declare module '../orders/record' {
  interface OrderDetails {
    flight: FlightTrip
  }
}

type Times = Pick<BookedFlight, 'departs' | 'arrives' | 'behind'>

/** In the air and on the ground. */
export const flyingText = (first: Times, { arrives, behind = 0 }: Times = first) => durationText(first.departs, arrives.add(behind, 'hour'))

/** The flights of the way out, and those of the way back. */
export const directionsOf = ({ way, flights, flightsOut = 1 }: FlightTrip): BookedFlight[][] =>
  way === 'roundTrip' ? [flights.slice(0, flightsOut), flights.slice(flightsOut)] : [flights]

const legOf = ({ from, to, flightNo, cabin, departs, arrives }: BookedFlight): Leg =>
  ({ title: `${from.city}-${to.city}`, name: flightNo, priceName: cabin, starts: departs, ends: arrives })

defineProduct('flight', {
  type: 5,
  name: '机票',
  letter: 'F',
  legs: ({ details: { flights: [first, ...others] } }) => [legOf(first), ...others.map(legOf)],
  statuses: order => ({
    confirmed: changeStatusOf(order),
    cancelled: order.travellers.some(({ isRefunded }) => isRefunded) ? { code: 26, title: '已退票', intro: '退款将原路退回' } : {},
  }),
  moveOn(order, world) {
    confirmAfter(world, order, 10)
    expireChange(world, order)
  },
})
