import { type CheapestFlight, type FlightCheck, type LegParams, ValidateFlightOrder } from '../../../src/common/endpoints/flight/cabins'
import { connecting } from '../../../src/common/endpoints/flight/segments'
import type { NamedTraveller } from '../../../src/common/endpoints/orderForm/types'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { checkAbroad } from '../flightsAbroad/firstForm'
import type { Member } from '../members/members'
import { cheapestOf, findOffer, obstacleTo, type Offer, offersOf, resultUnder } from './offers'
import { excessOf, judgeFlights } from './standard'
import { isConnecting } from './timetable'
import { cabinOf, tripInfoOf } from './views'

/** What follows when a cabin of these flights is over the standard. On the others the form asks for a reason. */
const whenOver: Record<string, { recommends?: 'direct' | 'connecting', isForbidden?: boolean }> = {
  MU5101: { recommends: 'direct' },
  NV2951: { recommends: 'direct' },
  MU5105: { recommends: 'connecting' },
  CZ8880: { isForbidden: true },
  CZ8882: { recommends: 'direct', isForbidden: true },
}

/** Hours around the chosen flight in which a cheaper one is looked for. */
const nearHours = 3

function cheapestBeside(world: World, member: Member, offer: Offer, leg: LegParams, wantsConnection: boolean): CheapestFlight | undefined {
  const { departs } = offer.trip.flights[0]
  const cheapest = cheapestOf(resultUnder(world, leg.FlightInfoKey)
    .filter(trip => isConnecting(trip) === wantsConnection && Math.abs(trip.flights[0].departs.diff(departs, 'hour')) <= nearHours)
    .flatMap(trip => offersOf(world, trip)))
  return cheapest && {
    ...tripInfoOf(world, member, cheapest),
    MealDesc: undefined,
    Meal: Number(cheapest.trip.flights[0].hasMeal),
    TravelType: wantsConnection ? connecting : 0,
    SeatItem: cabinOf(cheapest),
  }
}

/** The oldest form, known by sending its passengers without their names, wants each leg judged by itself. */
function judgeByLeg(world: World, member: Member, offers: Offer[], passengers: NamedTraveller[]) {
  const [IsOver, IsBackOver] = offers.map(offer => excessOf(member, offer) > 0)
  return judgeFlights(world, member, offers, passengers).verdict.PassengerList.map(judged => ({ ...judged, IsOver, IsBackOver }))
}

answer(ValidateFlightOrder, (params, { world, member }) => {
  const abroad = checkAbroad(world, member, params)
  if (abroad) return okFields(abroad)
  const legs = [params.DepartParams ?? {}, ...params.BackParams?.PolicyId ? [params.BackParams] : []]
  const found = legs.map(leg => findOffer(world, leg))
  if (found.some(offer => offer?.cabin.isUnreachable)) return refuse('航空公司系统繁忙，该舱位暂时无法预订')

  const [out, back] = found.map(offer => obstacleTo(offer))
  const checked: FlightCheck = {
    DepartValidate: Number(!out),
    DepartValidateCode: out?.code,
    DepartValidateMsg: out?.message,
    BackValidate: Number(!back),
    BackValidateCode: back?.code,
    BackValidateMsg: back?.message,
  }
  if (out || back) return { ...refuse((out ?? back)!.message, '2000'), fields: checked }

  const offers = found as Offer[]
  if (params.BookPassengerList) {
    const { excess, verdict: { priceRule, ...verdict } } = judgeFlights(world, member, offers, params.BookPassengerList)
    if (!params.BookPassengerList[0]?.Name) verdict.PassengerList = judgeByLeg(world, member, offers, params.BookPassengerList)
    return okFields({ ...checked, ...verdict, IsOver: Number(excess > 0), ExceedPrice: excess })
  }

  // Of a round trip, the way out has had its own check.
  const offer = offers.at(-1)!
  const isJudged = params.IsValidateTravelStandard !== false && params.IsTravelBussiness !== 0
  if (!isJudged || !excessOf(member, offer)) return okFields({ ...checked, IsOver: 0 })

  const { recommends, isForbidden } = whenOver[offer.trip.flights[0].no] ?? {}
  return okFields({
    ...checked,
    IsOver: 1,
    MinAllFlightAndSeat: recommends && cheapestBeside(world, member, offer, legs.at(-1)!, recommends === 'connecting'),
    FlightOrderUnBooking: Number(!!isForbidden),
    FlightOrderUnBookingMsg: isForbidden ? '该舱位超出差旅标准，贵公司不允许预订' : '',
  })
})
