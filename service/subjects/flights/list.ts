import dayjs from 'dayjs'
import {
  type FilterId,
  type FlightFilter,
  type FlightListParams,
  GetFlightListV2,
  type ListedFlight,
} from '../../../src/common/endpoints/flight/list'
import { answer, okFields, refuse } from '../../machinery/answer'
import { weekday } from '../../machinery/clock'
import type { City } from '../cities/cities'
import { type Airport, airportsOf, flightCity } from './airports'
import { cheapestOf, directOnly, type Offer, offersOf, withConnections } from './offers'
import { isConnecting, lastFlightOf, routeKey, type Trip, tripsOn } from './timetable'
import { listedFlightOf, listedTransferOf, tripInfoOf } from './views'

type Option = [id: FilterId, name: string]

const specials: [...Option, holds: (trip: Trip) => boolean][] = [
  [1, '仅看直飞', trip => !isConnecting(trip) && !trip.flights[0].stopCity],
  [2, '隐藏共享航班', ({ flights }) => !flights[0].operatedAs],
  [3, '有餐食', ({ flights }) => flights.every(({ hasMeal }) => hasMeal)],
]
/** Each six hours long. */
export const times: Option[] = [[1, '凌晨 00:00-06:00'], [2, '上午 06:00-12:00'], [3, '下午 12:00-18:00'], [4, '晚上 18:00-24:00']]
const timeOf = ({ flights }: Trip) => Math.floor(flights[0].departs.hour() / 6) + 1

const isPunctual = ({ flights }: Trip) => flights.every(({ onTime }) => onTime >= 90)
const isHighQuality = (trip: Trip) => isPunctual(trip) && !isConnecting(trip) && trip.flights[0].hasMeal
/** Minutes that a traveller needs between landing and flying back. */
const turnaround = 60

const allows = (chosen: FilterId[] = [], id?: FilterId) => !chosen.some(Boolean) || chosen.includes(id ?? 0)

/** By the filter, else by the name that was searched for, which may be a whole city's. */
function isAsked(airport: Airport, id?: FilterId, searched?: string) {
  const named = airportsOf(airport.city).find(({ name }) => searched?.includes(name))
  return id ? airport.id === id : !named || named === airport
}

function matches(trip: Trip, params: FlightListParams) {
  const [first, last] = [trip.flights[0], lastFlightOf(trip)]
  return specials.every(([id, , holds]) => !params.SpecialFilters?.includes(id) || holds(trip))
    && trip.flights.some(({ airline }) => allows(params.AirlineCodeList, airline.code))
    && allows(params.FlightDepartTimeList, timeOf(trip))
    && allows(params.FilterTransferCityIds, isConnecting(trip) ? first.to.city.id : undefined)
    && isAsked(first.from, params.FilterDepartAirportId, params.DepartAirportName)
    && isAsked(last.to, params.FilterArriveAirportId, params.ArriveAirportName)
    && (!params.IsRecommendForHighQuality || isHighQuality(trip))
    && !first.departs.isBefore(dayjs(params.ArriveTime || 0).add(turnaround, 'minute'))
}

/** The options are those of the whole day, so that a choice can be widened again. */
function filterOf(trips: Trip[], from: City, to: City, params: FlightListParams): FlightFilter {
  const list = (options: Option[], chosen: FilterId[] = []) => [[0, '不限'] as Option, ...new Map(options)]
    .map(([Id, Name]) => ({ Id, Name, IsSelect: Number(Id ? chosen.includes(Id) : !chosen.some(Boolean)) }))
  const airportList = (city: City, chosen: FilterId = 0) => list(airportsOf(city).map(({ id, name }) => [id, name]), [chosen])
  const airlines = trips.flatMap(({ flights }) => flights.map(({ airline }): Option => [airline.code, airline.name]))
  const hubs = trips.filter(isConnecting).map(({ flights: [{ to: { city } }] }): Option => [city.id, city.name])
  return {
    SpecialFilters: list(specials.map(([id, name]) => [id, name]), params.SpecialFilters),
    AirlineList: list(airlines, params.AirlineCodeList),
    DepartAirportList: airportList(from, params.FilterDepartAirportId),
    ArriveAirportList: airportList(to, params.FilterArriveAirportId),
    DepartTimeList: list(times, params.FlightDepartTimeList),
    TransferCityList: hubs.length ? list(hubs, params.FilterTransferCityIds) : [],
  }
}

const departure = ({ trip }: Offer) => trip.flights[0].departs.valueOf()
const price = ({ cabin }: Offer) => cabin.price
/** By `Rank`: the smallest comes first. */
const orders = [departure, (offer: Offer) => -departure(offer), (offer: Offer) => -price(offer), price]

answer(GetFlightListV2, (params, { world, member }) => {
  const from = flightCity(params.DepartCityId, params.DepartAirportCode)
  const to = flightCity(params.ArriveCityId, params.ArriveAirportCode)
  const day = dayjs(params.DepartDate || null)
  if (!from || !to) return refuse('请选择出发城市和到达城市', '2000')
  if (!day.isValid() || day.isBefore(world.clock.now(), 'day')) return refuse('请重新选择出发日期', '2000')

  const trips = tripsOn(world, from, to, day).filter(trip => params.IsNeedSearchTransfer || !isConnecting(trip))
  const order = orders[params.Rank ?? 0] ?? departure
  const offers = trips.filter(trip => matches(trip, params))
    .flatMap(trip => cheapestOf(offersOf(world, trip)) ?? [])
    .sort((one, other) => order(one) - order(other))

  function rowOf(offer: Offer): ListedFlight {
    const [flight] = offer.trip.flights
    return {
      ...listedFlightOf(flight, offer.cabin),
      ...tripInfoOf(world, member, offer),
      IsRecommendOntime: flight.onTime >= 92 && flight.hasMeal,
      RecommendTags: flight.isBig && isHighQuality(offer.trip) ? ['宽体客机', '靠廊桥登机'] : [],
    }
  }

  const DepartDate = day.format('YYYY-MM-DD')
  return okFields({
    FlightResponse: {
      DepartCityName: from.name,
      ArriveCityName: to.name,
      DepartDate,
      DayOfWeek: weekday(day),
      IsInternational: false,
      RedisKey: `${routeKey(from, to)}${params.IsNeedSearchTransfer ? withConnections : directOnly}:${DepartDate}`,
      FlightList: offers.filter(({ trip }) => !isConnecting(trip)).map(rowOf),
      FlightInfoForTransfer: offers.filter(({ trip }) => isConnecting(trip)).map(listedTransferOf),
      FlightFilter: trips.length ? filterOf(trips, from, to, params) : undefined,
    },
  })
})
