import {
  cabinsOnDemand,
  type ChangeCabin,
  type ChangeFlight,
  type ChangeListParams,
  type ChangeOfferKey,
  CheckFlightStandard,
  GetChangeFlightDetail,
  GetChangeFlightList,
  type ReasonType,
} from '../../../src/common/endpoints/flight/changeAndRefund'
import type { NamedTraveller } from '../../../src/common/endpoints/orderForm/types'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { flightCity } from '../flights/airports'
import { obstacleTo, type Offer, offersOf } from '../flights/offers'
import { judgeFlights } from '../flights/standard'
import { isConnecting, tripsOn } from '../flights/timetable'
import { cabinOf, listedFlightOf } from '../flights/views'
import { judgeAbroad } from '../flightsAbroad/booking'
import { directOffersAbroad } from '../flightsAbroad/change'
import type { Member } from '../members/members'
import { ownOrder } from '../orders/orders'
import type { OrderTraveller } from '../orders/record'
import type { BookedFlight } from './product'
import { isFree, reasonTypeOf } from './reasons'
import { directionFareOf } from './rules'
import { feeOf, type FlightOrder, nextFlightOf, ticketsFor } from './tickets'

/** Its cabins are asked for one flight at a time. */
const slowAirline = 'NV'

/** A cheaper cabin gives nothing back. */
export function changePriceOf(world: World, order: FlightOrder, type: ReasonType, { cabin }: Offer, traveller: OrderTraveller) {
  if (isFree(order, type) && cabin.level === 1) return { fee: 0, difference: 0 }
  const fare = directionFareOf(order, traveller)
  const fee = isFree(order, type) ? 0 : feeOf(world, order, fare, 'change')
  return { fee, difference: Math.max(0, Math.round((cabin.price - fare) * 100)) / 100 }
}

/** What is told of one passenger where their tickets differ. */
export const dearest = <Price extends { fee: number, difference: number }>(prices: Price[]) =>
  prices.reduce((one, other) => other.fee + other.difference > one.fee + one.difference ? other : one)

const isPlain = ({ cabin, seatsLeft }: Offer) => seatsLeft > 0 && !cabin.services && !cabin.shown?.ShowFormOfDisplay

function directOffersAtHome(world: World, booked: BookedFlight, day: string) {
  const [from, to] = [booked.from, booked.to].map(({ code }) => flightCity(undefined, code))
  return (from && to ? tripsOn(world, from, to, day) : []).filter(trip => !isConnecting(trip)).map(trip => offersOf(world, trip))
}

/** The travel standard for the new cabin; a private trip has none. */
export function judgeChange(world: World, member: Member, order: FlightOrder, offer: Offer, travellers: NamedTraveller[]) {
  if (order.business && order.isInternational) return judgeAbroad(world, member, { cabins: [offer.cabin.code] }, travellers)
  return judgeFlights(world, member, order.business ? [offer] : [], travellers)
}

/** The plain cabins of each direct flight that the order could take on a day; a round trip keeps the order of its flights. */
function changeOffersOn(world: World, order: FlightOrder, day: string) {
  const booked = nextFlightOf(world, order)
  const { flights } = order.details
  const [before, after] = [flights[flights.indexOf(booked) - 1], flights[flights.indexOf(booked) + 1]]
  const fits = ({ trip: { flights: [{ no, departs, arrives }] } }: Offer) => !(no === booked.flightNo && departs.isSame(booked.departs))
    && (!before || departs.isAfter(before.arrives)) && (!after || arrives.isBefore(after.departs))
  return (order.isInternational ? directOffersAbroad : directOffersAtHome)(world, booked, day)
    .map(offers => offers.filter(fits).filter(isPlain))
    .filter(offers => offers.length)
}

function search(world: World, member: Member, { OrderSerialNo, PassengerIds, ChangeReasonCode, DepartDate }: ChangeListParams) {
  const { order, travellers, refusal } = ticketsFor(world, member, OrderSerialNo, PassengerIds)
  const type = reasonTypeOf('change', ChangeReasonCode)
  if (!order || !type) return { refusal: refusal ?? '请选择改签原因类型' }
  const day = DepartDate.replaceAll('/', '-')
  if (!/^\d{4}-\d\d-\d\d$/.test(day)) return { refusal: '请选择改签日期' }

  const rows = changeOffersOn(world, order, day).map((offers) => {
    const cabins = offers.map((offer): ChangeCabin => {
      const { fee, difference } = dearest(travellers.map(traveller => changePriceOf(world, order, type, offer, traveller)))
      const { FlightNo, SeatCode = '', SeatName = '', SeatNum, IsShowSeatsNum } = cabinOf(offer)
      const keys = { PolicyId: offer.policyId, MRQueryKey: offer.policyId }
      return { ...keys, FlightNo, SeatCode, SeatName, SeatNum, IsShowSeatsNum, SalePrice: Math.round((fee + difference) * 100) / 100 }
    }).sort((one, other) => one.SalePrice - other.SalePrice)
    return { offer: offers[0]!, cabins }
  })
  return { rows, booked: nextFlightOf(world, order), key: [order.no, type.Code, day].join(':') }
}

answer(GetChangeFlightList, (params, { world, member }) => {
  const { rows, booked, key, refusal } = search(world, member, params)
  if (!rows) return refuse(refusal)
  const price = ({ cabins }: typeof rows[number]) => cabins[0]!.SalePrice
  const ranked = params.Rank > 1 ? rows.toSorted((one, other) => price(one) - price(other)) : rows
  const FlightList = ([1, 2].includes(params.Rank) ? ranked.toReversed() : ranked).map(({ offer, cabins }): ChangeFlight => {
    const [flight] = offer.trip.flights
    const days = flight.arrives.startOf('day').diff(flight.departs.startOf('day'), 'day')
    const row = { ...listedFlightOf(flight, offer.cabin), days, ArriveDateStr: flight.arrives.format('MM-DD') }
    if (flight.airline.code === slowAirline) return { ...row, DisplayType: cabinsOnDemand, Price: 0, SeatShowName: '', SeatItems: [] }
    return { ...row, DisplayType: 0, Price: cabins[0]!.SalePrice, SeatShowName: cabins[0]!.SeatName, SeatItems: cabins }
  })
  return okFields({ FlightResponse: { FlightList, DepartCityName: booked.from.city, ArriveCityName: booked.to.city, RedisKey: key } })
})

answer(GetChangeFlightDetail, (params, { world, member }) => {
  const { rows, refusal } = search(world, member, params)
  const row = rows?.find(({ cabins }) => cabins[0]!.FlightNo === params.FlightNo)
  return row ? okFields({ FlightResponse: { FlightDetail: { SeatItems: row.cabins } } }) : refuse(refusal ?? '该航班已无可改签舱位')
})

/** The cabin that was chosen from a search for this member's order, if so many can still have it. */
export function chosenOffer(world: World, member: Member, { FlightInfoKey, PolicyId }: ChangeOfferKey, passengers = 1) {
  const [no = '', code, day = ''] = String(FlightInfoKey).split(':')
  const order = ownOrder(world, member, no, 'flight')
  const type = reasonTypeOf('change', code)
  const offer = order && changeOffersOn(world, order, day).flat().find(({ policyId }) => policyId === PolicyId)
  const refusal = offer?.cabin.isUnreachable ? '航空公司暂时无法确认该舱位' : obstacleTo(offer, passengers)?.message
  return order && type && offer && !refusal ? { order, type, offer } : { refusal: refusal ?? '航班信息已失效，请重新查询' }
}

answer(CheckFlightStandard, (params, { world, member }) => {
  const { order, offer, refusal } = chosenOffer(world, member, params)
  if (!offer) return refuse(refusal)
  const { IsUseZorvelApproval } = judgeFlights(world, member, [offer], []).verdict
  return okFields({ IsUseZorvelApproval, BookOverIsNeedApprovalFlow: !!order.business, BookNotOverIsNeedApprovalFlow: false })
})
