import type { World } from '../../machinery/world'
import { flightCities } from '../cities/flightCities'
import type { Airport, BookedFlight } from '../flightOrders/product'
import { airlineOf } from '../flights/airlines'
import type { Offer } from '../flights/offers'
import type { ScheduledFlight, Trip } from '../flights/timetable'
import { journeysOf, offersAbroadOf } from './offers'

const cityOf = ({ city }: Airport) => flightCities.find(({ name }) => name === city)!
const airportOf = (airport: Airport) => ({ ...airport, id: 0, city: { ...cityOf(airport), pinyin: '' }, isMain: true })

const scheduled = ({ flightNo: no, from, to, departs, arrives, behind, stopCity, operatedAs }: BookedFlight): ScheduledFlight => ({
  ...{ no, departs, arrives, behind, stopCity, operatedAs },
  airline: airlineOf(no),
  from: airportOf(from),
  to: airportOf(to),
  plane: '空客320',
  isBig: false,
  hasMeal: true,
  onTime: 90,
})

/** For a change of ticket: the cabins of each direct flight on a booked flight's route, in the form of those at home. */
export function directOffersAbroad(world: World, { from, to }: BookedFlight, day: string): Offer[][] {
  return journeysOf(world, { from: cityOf(from), to: cityOf(to), departDate: day, returnDate: '' })
    .filter(({ go }) => go.length === 1)
    .sort((one, other) => one.go[0].departs.diff(other.go[0].departs))
    .map((journey) => {
      const trip: Trip = { key: journey.key, matchKey: journey.key, day, flights: [scheduled(journey.go[0])], fare: journey.baseFare }
      return offersAbroadOf(journey).filter(({ isExpired }) => !isExpired).map(({ policyId, go, cabins, fare, tax, luggage }) => {
        const [code, seats] = [cabins[0]!, 30]
        const cabin = { id: code, code, name: go[0].cabin, level: code === 'C' ? 2 : 1, price: fare, seats, luggage }
        return { policyId, trip, cabin, seatsLeft: seats, airportTax: tax, fuelTax: 0 }
      })
    })
}
