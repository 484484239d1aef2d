import type { CabinServices } from '../../../src/common/endpoints/flight/cabins'
import { cabinGone } from '../../../src/common/endpoints/flight/orderForm'
import { addOnPayTypes, type LegOrder, type OrderTerms } from '../../../src/common/endpoints/flight/orderFormTypes'
import { refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { FlightTrip } from '../flightOrders/product'
import { bookedFlightsOf, findOffer, obstacleTo, type Offer, takeSeats } from '../flights/offers'
import { judgeFlights } from '../flights/standard'
import { isConnecting, lastFlightOf } from '../flights/timetable'
import type { Member } from '../members/members'
import type { PriceLine } from '../orders/record'
import { accident, discountOf, insurancesOf, servicesOf, substituteOf } from './cases'
import { placeFlightOrder, type Sale } from './place'

interface Leg {
  offer: Offer
  request: LegOrder
  services?: CabinServices
}

interface Booking {
  legs: Leg[]
  offers: Offer[]
  /** The first leg speaks for the order. */
  request: LegOrder & OrderTerms
}

function objectionToLeg({ offer, request: { SeatCode, InsuranceIds = [] } }: Leg, { offers }: Booking) {
  const insurances = insurancesOf(offers)
  const substitute = substituteOf(offer)
  return (substitute && substitute.code !== SeatCode && `舱位已变为${substitute.code}舱，请重新预订`)
    || (InsuranceIds.some(id => !insurances.some(({ InsuranceId }) => InsuranceId === id)) && '所选保险已下架')
    || insurances.find(({ IsMustBuy, InsuranceId }) => IsMustBuy && !InsuranceIds.includes(InsuranceId))?.MustBuyMsg
}

function objectionToForm(booking: Booking) {
  const [out, back] = booking.offers
  return (out && back?.trip.flights[0].departs.isBefore(lastFlightOf(out.trip).arrives) && '返程起飞时间不能早于去程到达时间')
    || booking.legs.map(leg => objectionToLeg(leg, booking)).find(Boolean)
}

/** Tickets, services and insurances of each leg. A service that both legs offer alike is sold once. */
function linesOf({ legs, offers, request }: Booking) {
  const count = request.BookPassengerList.length
  const lines: (PriceLine & { isPersonal?: boolean })[] = []
  const add = (kind: PriceLine['kind'], name: string, price: number, payType?: number) =>
    lines.push({ kind, name, price, count, isPersonal: payType === addOnPayTypes.personal })

  for (const [index, { offer, services, request: { InsuranceIds } }] of legs.entries()) {
    const way = legs.length > 1 ? ['(去程)', '(返程)'][index] : ''
    const { YouXiangServiceInfo: premium, OtherServiceInfo: other } = services ?? {}
    add('airFare', `成人机票${way}`, offer.cabin.price)
    add('airFare', `机建+燃油${way}`, offer.airportTax + offer.fuelTax)
    if (premium) add('pack', `${premium.Title}${way}`, premium.SalePrice, premium.PayType)
    const isSold = lines.some(({ name, price }) => name === other?.Title && price === other.SalePrice)
    // The older forms, which name no payer either, do not show these services.
    if (other?.PayType && !isSold && 'IsSelfPaid' in request) add('pack', other.Title, other.SalePrice)
    for (const insurance of insurancesOf(offers)) {
      const name = `${insurance.InsuranceName}${way}`
      if (premium && insurance === accident) add('insurance', name, 0)
      else if (InsuranceIds?.includes(insurance.InsuranceId)) add('insurance', name, insurance.SalsePrice, insurance.PayType)
    }
  }
  if (discountOf(offers)) add('coupon', '往返优惠', -discountOf(offers))
  return lines
}

const tripOf = (offers: Offer[]): FlightTrip => ({
  way: offers.length > 1 ? 'roundTrip' : offers.some(({ trip }) => isConnecting(trip)) ? 'connecting' : 'oneWay',
  flights: offers.flatMap(bookedFlightsOf) as FlightTrip['flights'],
})

export function createFlightOrder(
  world: World,
  member: Member,
  orderTerms: OrderTerms,
  requests: [LegOrder, ...LegOrder[]],
  reprice = (lines: Sale['lines'], _: Offer[]) => lines,
) {
  const request = { ...requests[0], ...orderTerms }
  const { BookPassengerList: passengers } = request
  const legs: Leg[] = []
  for (const leg of requests) {
    const offer = findOffer(world, leg)
    const obstacle = obstacleTo(offer, passengers.length)
    if (obstacle || !offer) return refuse(obstacle?.message ?? '', cabinGone)
    if (world.has('flight: sold meanwhile', offer.policyId)) {
      takeSeats(world, offer, offer.seatsLeft)
      return refuse('该舱位已售罄，请选择其他舱位', cabinGone)
    }
    legs.push({ offer, request: leg, services: servicesOf(offer, leg.SelectBundledSaleProductTypeList) })
  }
  const offers = legs.map(({ offer }) => offer)
  const booking = { legs, offers, request }
  const needsIdCard = offers.some(({ cabin }) => cabin.shown?.IsIdentityCardLimit)
  return placeFlightOrder(world, member, request, {
    details: tripOf(offers),
    lines: reprice(linesOf(booking), offers),
    certificates: needsIdCard ? { types: [1], message: '该舱位仅限使用身份证预订' } : undefined,
    objection: objectionToForm(booking),
    judge: () => judgeFlights(world, member, offers, passengers),
    take: () => offers.map(offer => takeSeats(world, offer, passengers.length)),
  })
}
