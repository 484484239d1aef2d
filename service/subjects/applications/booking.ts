/*
 * Answers what a booking form asks about a chosen application: the places and days of its first
 * trip, and whether the form's entries fit it. For the second question a mismatch is an ordinary
 * answer with a tip, not a refusal.
 */
import { GetTravelArea, validateTripFormIsEqualDateAndStart } from '../../../src/common/endpoints/applications/applications'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import { cityNamed } from '../cities/cities'
import { placeFor } from '../cities/productCity'
import { applicationWithId, mismatchOf } from './applications'

answer(GetTravelArea, ({ ProductType, OrderNo }, { world }) => {
  const trip = applicationWithId(world, OrderNo)?.trips[0]
  if (!trip) return refuse('出差申请单不存在')
  // Both names have to be known before `place` looks them up.
  if (!cityNamed(trip.from) || !cityNamed(trip.to)) return refuse('出差单的城市暂不支持预订')
  const place = (name: string) => {
    const city = placeFor(ProductType, cityNamed(name))
    return { ...city, MatchCityId: city.CityId, IsInternational: false }
  }
  const Result = { departResponse: place(trip.from), arriveResponse: place(trip.to), departTime: trip.start, arriveTime: trip.end }
  return okFields({ Result })
})

answer(validateTripFormIsEqualDateAndStart, ({ ExternalIdList, ...booked }, { world }) => {
  // Only the first id counts. An unknown one yields a single tip that asks for an application.
  const tips = applicationWithId(world, ExternalIdList[0])?.trips.map(trip => mismatchOf(trip, booked)) ?? ['请选择出差单']
  // An empty tip means a match, and one matching trip is enough; otherwise the first trip's tip is
  // shown.
  const IsCanBooking = tips.includes('')
  return ok({ IsCanBooking, MatchErrorTips: IsCanBooking ? '' : tips[0] })
})
