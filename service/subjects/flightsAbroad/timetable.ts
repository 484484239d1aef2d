import dayjs, { type Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import { airportsToChoose, flightCities, type FlightCity } from '../cities/flightCities'
import type { Airport, BookedFlight } from '../flightOrders/product'
import { airlineOf } from '../flights/airlines'

/** One direction. */
export type Flights = [BookedFlight, ...BookedFlight[]]

interface Pattern {
  /** How often the traveller changes planes. */
  transfers?: number
  /** Of its first flight. */
  stopCity?: string
  operatedAs?: string
}

/** The same on every route and day. The way back has the even numbers. */
const patterns: [no: string, time: string, Pattern?][] = [
  ['MU501', '08:05'],
  ['CA503', '09:30'],
  ['CZ505', '10:45'],
  ['HU507', '13:10'],
  ['FM509', '15:20', { operatedAs: 'MU599' }],
  ['NV511', '17:40'],
  ['MU513', '19:15'],
  ['CA515', '23:20'],
  ['CZ517', '01:30'],
  ['HU519', '07:10', { stopCity: '海口' }],
  ['MU521', '12:25', { stopCity: '昆明、厦门' }],
  ['CZ523', '06:50', { transfers: 1 }],
  ['CA525', '08:40', { transfers: 1 }],
  ['MU527', '11:15', { transfers: 1 }],
  ['NV529', '14:05', { transfers: 1 }],
  ['HU531', '16:30', { transfers: 1 }],
  ['CZ533', '18:45', { transfers: 1 }],
  ['FM535', '21:00', { transfers: 1 }],
  ['CA537', '07:35', { transfers: 1, stopCity: '厦门' }],
  ['MU539', '09:55', { transfers: 2 }],
  ['CZ541', '13:50', { transfers: 2 }],
  ['NV543', '20:10', { transfers: 2 }],
  ['HU545', '22:35', { transfers: 1 }],
]

const hubNames = ['香港', '广州', '首尔', '曼谷', '北京']

export function airportsAt(city: FlightCity): Airport[] {
  return airportsToChoose(city).map(({ code, fullName }, index) => {
    const name = fullName.replace(city.name, '')
    return { city: city.name, name: /^(国际)?机场$/.test(name) ? fullName : name, code, terminal: `T${index + 1}` }
  })
}

/** Rough, as the crow flies on a flat map. The world has one time zone. */
export const flyingMinutes = (from: FlightCity, to: FlightCity) =>
  Math.min(780, 60 + 5 * Math.round(1.6 * Math.hypot(from.longitude - to.longitude, from.latitude - to.latitude)))

export const stopsOf = (flights: BookedFlight[]) => flights.flatMap(({ stopCity }) => stopCity?.split('、') ?? [])
export const lastOf = (flights: Flights) => flights.at(-1)!

export function flightsOn(world: World, from: FlightCity, to: FlightCity, day: Dayjs, isWayBack = false): Flights[] {
  const hubs = hubNames.map(hub => flightCities.find(({ name }) => name === hub)!).filter(hub => hub !== from && hub !== to)
  return patterns.map(([no, time, { transfers = 0, stopCity, operatedAs } = {}], index) => {
    const cities = [from, ...Array.from({ length: transfers }, (_, step) => hubs[(index + step) % 3]!), to]
    const airports = cities.map(airportsAt).map(choice => choice[index % 3 ? choice.length - 1 : 0]!)
    const minutes = 5 * Math.round(flyingMinutes(from, to) / (transfers + 1) / 5) + 30 * transfers + 5 * (index % 4)
    let departs = dayjs(`${day.format('YYYY-MM-DD')} ${time}`)

    return airports.slice(1).map((airport, leg): BookedFlight => {
      const own = leg ? {} : { stopCity, operatedAs }
      const behind = leg === transfers && world.has('flight: over the date line', no) ? 19 : 0
      const arrives = departs.add(minutes + 60 * (own.stopCity?.split('、').length ?? 0), 'minute').subtract(behind, 'hour')
      const flightNo = no.slice(0, 2) + (Number(no.slice(2)) + 100 * leg + Number(isWayBack))
      const ends = { from: airports[leg]!, to: airport, departs, arrives, behind }
      const flight = { ...own, ...ends, flightNo, airline: airlineOf(no).name, cabin: '' }
      const stay = world.has('flight: connects tomorrow', no) ? 1500 : 90
      departs = arrives.add(stay + 20 * (index % 5), 'minute')
      return flight
    }) as Flights
  })
}
