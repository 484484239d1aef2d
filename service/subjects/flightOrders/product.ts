import type { Dayjs } from 'dayjs'
import { confirmAfter } from '../orders/life'
import { defineProduct, type Leg } from '../orders/products'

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
  cabin: string
  stopCity?: string
}

export interface FlightTrip {
  /** The second flight of a round trip is the way back. */
  way: 'oneWay' | 'roundTrip' | 'connecting'
  flights: [BookedFlight, ...BookedFlight[]]
}

declare module '../orders/record' {
  interface OrderDetails {
    flight: FlightTrip
  }
}

const legOf = ({ from, to, flightNo, cabin, departs, arrives }: BookedFlight): Leg =>
  ({ title: `${from.city}-${to.city}`, name: flightNo, priceName: cabin, starts: departs, ends: arrives })

defineProduct('flight', {
  type: 5,
  name: '机票',
  letter: 'F',
  legs: ({ details: { flights: [first, ...others] } }) => [legOf(first), ...others.map(legOf)],
  moveOn: (order, world) => confirmAfter(world, order, 10),
})
