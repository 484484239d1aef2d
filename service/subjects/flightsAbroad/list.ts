import dayjs, { type Dayjs } from 'dayjs'
import { type DirectionOptions, type DirectionParams, GetNationalFlightList } from '../../../src/common/endpoints/flight/internationalList'
import type { FilterId } from '../../../src/common/endpoints/flight/list'
import { answer, ok, refuse } from '../../machinery/answer'
import { flightCities, type FlightCity } from '../cities/flightCities'
import { airlineOf } from '../flights/airlines'
import { times } from '../flights/list'
import { type Journey, journeysOf, keyOf, offersAbroadOf } from './offers'
import { airportsAt, type Flights, lastOf, stopsOf } from './timetable'
import { itineraryOf } from './views'

type Option = [key: FilterId, name: string]

const closedCity = '澳门'
const isDirect = (flights: Flights) => flights.length === 1 && !stopsOf(flights).length
const timeOf = (time: Dayjs) => Math.floor(time.hour() / 6) + 1
const hubsOf = (flights: Flights) => flights.slice(1).map(({ from }): Option => [from.code, from.city])
const isAny = (key: FilterId) => String(key) === '0'
const allows = (chosen: FilterId[], ...keys: FilterId[]) => chosen.every(isAny) || keys.some(key => chosen.includes(key))

function matches(flights: Flights, filter: DirectionParams) {
  const [first, last] = [flights[0], lastOf(flights)]
  return (!filter.specialFilterList.includes(1) || isDirect(flights))
    && (!filter.specialFilterList.includes(2) || !first.operatedAs)
    && allows(filter.airlineCodeList, airlineOf(first.flightNo).code)
    && allows([filter.filterDepartAirportCode], first.from.code)
    && allows([filter.filterArriveAirportCode], last.to.code)
    && allows(filter.flightDepartTimeList, timeOf(first.departs))
    && allows(filter.flightArriveTimeList, timeOf(last.arrives))
    && allows(filter.transferCityList, ...hubsOf(flights).map(([code]) => code))
}

/** The options are those of the whole day; what the search has applied is marked. */
function optionsOf(all: Flights[], from: FlightCity, to: FlightCity, filter: DirectionParams): DirectionOptions {
  const list = (field: 'id' | 'value', options: Option[], chosen: FilterId[]) => [
    { [field]: field === 'id' ? 0 : '0', name: '不限', select: chosen.every(isAny) },
    ...[...new Map(options)].map(([key, name]) => ({ [field]: key, name, select: chosen.includes(key) })),
  ]
  const airports = (city: FlightCity) => airportsAt(city).map(({ code, name }): Option => [code, name])
  return {
    specialFilterList: list('id', [[1, '仅看直飞'], [2, '隐藏共享航班']], filter.specialFilterList),
    airlineList: list('id', all.map(([first]) => [airlineOf(first.flightNo).code, first.airline]), filter.airlineCodeList),
    departAirportList: list('value', airports(from), [filter.filterDepartAirportCode]),
    arriveAirportList: list('value', airports(to), [filter.filterArriveAirportCode]),
    departTimeList: list('id', times, filter.flightDepartTimeList),
    arriveTimeList: list('id', times, filter.flightArriveTimeList),
    transferCityList: list('value', all.flatMap(hubsOf), filter.transferCityList),
  }
}

const priceOf = (journey: Journey) => Math.min(...offersAbroadOf(journey).map(({ price }) => price))

/** The smallest comes first. */
function weightOf(journey: Journey, flights: Flights, { rank }: DirectionParams) {
  const [departs, arrives] = [+flights[0].departs, +lastOf(flights).arrives]
  return [arrives + 3_600_000 * (lastOf(flights).behind ?? 0) - departs, departs, -departs, arrives, -arrives][rank - 2] ?? priceOf(journey)
}

answer(GetNationalFlightList, (params, { world }) => {
  const [from, to] = [params.departCityId, params.arriveCityId].map(id => flightCities.find(city => city.id === Number(id)))
  const isRoundTrip = params.tripType === 2
  const [departDate, returnDate] = [params.departDate, isRoundTrip ? params.returnDate : '']
  if (!from || !to) return refuse('请选择出发城市和到达城市')
  if (!dayjs(departDate).endOf('day').isAfter(world.clock.now())) return refuse('请重新选择出发日期')
  if (isRoundTrip && !(returnDate >= departDate)) return refuse('请重新选择返程日期')
  if ([from.name, to.name].includes(closedCity)) return refuse('该航线暂未开放在线预订，请联系客服询价')

  // An airport that was searched for is a filter like any other.
  const narrowed = (filter: DirectionParams, departs: string, arrives: string): DirectionParams => ({
    ...filter,
    filterDepartAirportCode: departs || filter.filterDepartAirportCode,
    filterArriveAirportCode: arrives || filter.filterArriveAirportCode,
  })
  const goFilter = narrowed(params.goFilter, params.departAirportCode, params.arriveAirportCode)
  const backFilter = narrowed(params.backFilter, params.arriveAirportCode, params.departAirportCode)

  function directionsOf({ go, back }: Journey) {
    const directions: [Flights, DirectionParams][] = back ? [[go, goFilter], [back, backFilter]] : [[go, goFilter]]
    return params.sortPriority === 'backFirst' ? directions.reverse() : directions
  }
  const weightsOf = (journey: Journey) => [
    ...directionsOf(journey).map(([flights, { isDirectFirst }]) => Number(isDirectFirst && !isDirect(flights))),
    ...directionsOf(journey).map(([flights, filter]) => weightOf(journey, flights, filter)),
  ]

  const search = { from, to, departDate, returnDate }
  const all = journeysOf(world, search)
  const matching = all.filter(journey => directionsOf(journey).every(direction => matches(...direction)))
  const rows = (matching.length ? matching : all)
    .map(journey => ({ journey, weights: weightsOf(journey) }))
    .sort((one, other) => one.weights.map((weight, index) => weight - other.weights[index]!).find(Boolean) ?? 0)
    .map(({ journey }) => ({
      minPrice: priceOf(journey),
      departAirportCode: journey.go[0].from.code,
      arriveAirportCode: lastOf(journey.go).to.code,
      goSegment: itineraryOf(journey.go),
      backSegment: journey.back && itineraryOf(journey.back),
    }))

  return ok({
    cacheKey: keyOf(search),
    departCityName: from.name,
    departCityCode: from.code,
    arriveCityName: to.name,
    arriveCityCode: to.code,
    flightSearchList: rows,
    ...all.length && {
      minPrice: Math.min(...rows.map(({ minPrice }) => minPrice)),
      isAllNoFixedRecord: !matching.length,
      goFlightFilter: optionsOf(all.map(({ go }) => go), from, to, goFilter),
      backFlightFilter: isRoundTrip ? optionsOf(all.map(({ back }) => back!), to, from, backFilter) : undefined,
    },
  })
})
