import {
  GetNationalFlightSeatList,
  GetNationalSegmentsInfos,
  GetNationalTicketDetails,
  type JourneyParams,
} from '../../../src/common/endpoints/flight/international'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { findOfferAbroad, journeysUnder, offersAbroadOf } from './offers'
import { rulesAbroadOf, segmentsAbroadOf } from './views'

const gone = () => refuse('航班信息已过期，请重新查询')

/** The flights are numbered through both directions, and the days are those of the search. */
function findJourney(world: World, { RedisKey, FlightNoList, DepartDate, ReturnDate = '' }: JourneyParams) {
  if (!RedisKey.endsWith(`${DepartDate}_${ReturnDate}`) || FlightNoList.some((leg, index) => leg.SegmentIndex !== index + 1)) return
  return journeysUnder(world, RedisKey).find(({ key }) => key === `${RedisKey}:${FlightNoList.map(leg => leg.FlightNo).join('+')}`)
}

answer(GetNationalSegmentsInfos, (params, { world }) => {
  const journey = findJourney(world, params)
  return journey ? ok(segmentsAbroadOf(journey)) : gone()
})

answer(GetNationalFlightSeatList, (params, { world }) => {
  const journey = findJourney(world, params)
  if (!journey) return gone()
  const offers = offersAbroadOf(journey)
  return ok({
    CabinClassDescList: [...new Set(offers.flatMap(({ cabins }) => cabins))],
    FlightPriceDetailList: offers.map(({ policyId, price, fare, cabins, luggage }) => ({
      PolicyId: policyId,
      SalePrice: price,
      CabinClassList: cabins,
      MinTGRuleDes: `退改￥${Math.round(fare * 0.1)}起`,
      BaggageRuleDes: `托运行李${luggage}`,
    })),
  })
})

answer(GetNationalTicketDetails, ({ PolicyId, MRQueryKey }, { world }) => {
  const offer = findOfferAbroad(world, { PolicyId, RedisKey: MRQueryKey })
  return offer ? ok(rulesAbroadOf(offer)) : gone()
})
