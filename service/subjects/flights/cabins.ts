import { GetCheckFlightStandard, GetFlightSeatList, GetSegmentsInfos } from '../../../src/common/endpoints/flight/cabins'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { cabinsAbroadOf, directionsAbroadOf, findJourney } from '../flightsAbroad/cabins'
import { findTrip, offersOf } from './offers'
import { cabinOf, tripInfoOf } from './views'

const gone = () => refuse('航班信息已失效，请重新查询')

answer(GetSegmentsInfos, (params, { world, member }) => {
  const journey = findJourney(world, params)
  if (journey) return okFields(directionsAbroadOf(journey))
  const trip = findTrip(world, params)
  return trip ? okFields({ Result: tripInfoOf(world, member, offersOf(world, trip)[0]!) }) : gone()
})

answer(GetCheckFlightStandard, (params, { world }) => findTrip(world, params) ?? findJourney(world, params) ? ok() : gone())

answer(GetFlightSeatList, (params, { world }) => {
  const journey = findJourney(world, params)
  if (journey) return okFields({ SeatItems: cabinsAbroadOf(journey) })
  const trip = findTrip(world, params)
  if (!trip) return gone()
  const offers = offersOf(world, trip)
  return okFields({
    IsShowFirstBusiness: offers.some(({ cabin }) => cabin.level > 1),
    SeatItems: offers.filter(({ seatsLeft }) => seatsLeft > 0).map(cabinOf),
  })
})
