import type { CabinServices } from '../../../src/common/endpoints/flight/cabins'
import { cabinGone } from '../../../src/common/endpoints/flight/orderForm'
import { type LegOrder, type OrderTerms, payTypes } from '../../../src/common/endpoints/flight/orderFormTypes'
import { okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { priceCoupon, spendCoupon } from '../coupons/coupons'
import type { FlightTrip } from '../flightOrders/product'
import { bookedFlightsOf, findOffer, obstacleTo, type Offer, takeSeats } from '../flights/offers'
import { judgeFlights } from '../flights/standard'
import { isConnecting, lastFlightOf } from '../flights/timetable'
import { isRefusal, pointsRateOf } from '../hotelBooking/offers'
import type { Member } from '../members/members'
import { businessTermsOf } from '../orderForm/business'
import { createOrder } from '../orders/orders'
import { type PriceLine, sumOf } from '../orders/record'
import { pointsFor, refundPoints, spendPoints } from '../points/points'
import { findTraveller } from '../travellers/travellers'
import { accident, baggage, discountOf, insurancesOf, servicesOf, substituteOf } from './cases'
import { lastFlightsOf, mostTravellers } from './submitInfo'

interface Leg {
  offer: Offer
  request: LegOrder
  services?: CabinServices
}

interface Booking {
  world: World
  member: Member
  isBusiness: boolean
  legs: Leg[]
  offers: Offer[]
  /** The first leg speaks for the order. */
  request: LegOrder & OrderTerms
}

const travellersIn = ({ world, member, request }: Booking) => request.BookPassengerList.map(({ Id, CustomerId }) =>
  findTraveller(world, member, { Id, CustomerId }))

function objectionToTravellers(booking: Booking) {
  const { request: { BookPassengerList: passengers }, offers, isBusiness } = booking
  const travellers = travellersIn(booking)
  if (!passengers.length) return '请添加乘机人'
  if (passengers.length > mostTravellers) return `每单最多${mostTravellers}位乘机人`
  for (const [place, { Name, IdentityNo, IdentityType }] of passengers.entries()) {
    const traveller = travellers[place]
    if (!traveller) return `没有找到乘机人${Name}`
    if (travellers.indexOf(traveller) < place) return `${Name}不能重复乘机`
    if (!IdentityNo) return `请补充${Name}的证件信息`
    if (IdentityType !== 1 && offers.some(({ cabin }) => cabin.shown?.IsIdentityCardLimit)) return '该舱位仅限使用身份证预订'
    if (isBusiness && (traveller.Message || traveller.Pop)) return `${Name}${traveller.Message || traveller.Pop}`
  }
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
  return (!/^1\d{10}$/.test(booking.request.ContactPhone) && '联系人手机号不正确')
    || (out && back?.trip.flights[0].departs.isBefore(lastFlightOf(out.trip).arrives) && '返程起飞时间不能早于去程到达时间')
    || objectionToTravellers(booking)
    || booking.legs.map(leg => objectionToLeg(leg, booking)).find(Boolean)
}

/** Tickets, services and insurances of each leg. A service that both legs offer alike is sold once. */
function linesOf({ legs, offers, request }: Booking) {
  const count = request.BookPassengerList.length
  const lines: (PriceLine & { isPersonal?: boolean })[] = []
  const add = (kind: PriceLine['kind'], name: string, price: number, payType?: number) =>
    lines.push({ kind, name, price, count, isPersonal: payType === payTypes.personal })

  for (const [index, { offer, services, request: { InsuranceIds } }] of legs.entries()) {
    const way = legs.length > 1 ? ['(去程)', '(返程)'][index] : ''
    const { YouXiangServiceInfo: premium, OtherServiceInfo: other } = services ?? {}
    add('airFare', `成人机票${way}`, offer.cabin.price)
    add('airFare', `机建+燃油${way}`, offer.airportTax + offer.fuelTax)
    if (premium) add('pack', `${premium.Title}${way}`, premium.SalePrice, premium.PayType)
    const isSold = lines.some(({ name, price }) => name === other?.Title && price === other.SalePrice)
    if (other?.PayType && !isSold) add('pack', other.Title, other.SalePrice)
    for (const insurance of insurancesOf(offers)) {
      const name = `${insurance.InsuranceName}${way}`
      if (premium && insurance === accident) add('insurance', name, 0)
      else if (InsuranceIds?.includes(insurance.InsuranceId)) add('insurance', name, insurance.SalsePrice, insurance.PayType)
    }
  }
  if (discountOf(offers)) add('coupon', '往返优惠', -discountOf(offers))
  return lines
}

function billOf(booking: Booking) {
  const { world, member, isBusiness, request } = booking
  const lines = linesOf(booking)
  const couponId = request.UsedCoupons?.[0]?.CouponId
  const coupon = couponId ? priceCoupon(world, member, couponId, { productType: 5, isBusiness, amount: sumOf(lines) }) : undefined
  if (coupon && 'refusal' in coupon) return refuse(coupon.refusal, '0009')
  if (coupon) lines.push({ kind: 'coupon', name: coupon.name, price: -coupon.yuan, count: 1 })

  const { points, yuan } = pointsFor(world, member, request.IsUseBonusPointsPay && !isBusiness ? sumOf(lines) : 0)
  if (points) lines.push({ kind: 'points', name: '积分抵扣', price: -yuan, count: 1, points })
  return { lines, couponId, couponPrice: coupon?.yuan ?? 0, points }
}

function businessTerms({ world, member, offers, request }: Booking) {
  const { verdict, excess } = judgeFlights(world, member, offers, request.BookPassengerList)
  const isSelfPaid = !!request.IsSelfPaid && excess > 0
  const terms = businessTermsOf(world, member, verdict, { ...request, IsSelfPaid: isSelfPaid })
  return isRefusal(terms) ? terms : { ...terms, selfPaid: isSelfPaid ? excess : 0 }
}

const tripOf = (offers: Offer[]): FlightTrip => ({
  way: offers.length > 1 ? 'roundTrip' : offers.some(({ trip }) => isConnecting(trip)) ? 'connecting' : 'oneWay',
  flights: offers.flatMap(bookedFlightsOf) as FlightTrip['flights'],
})

/** Nothing is taken before everything has been checked. */
export function createFlightOrder(world: World, member: Member, orderTerms: OrderTerms, requests: [LegOrder, ...LegOrder[]]) {
  const request = { ...requests[0], ...orderTerms }
  const { BookPassengerList: passengers, ContactPhone: phone } = request
  const legs: Leg[] = []
  for (const leg of requests) {
    const offer = findOffer(world, leg)
    const obstacle = obstacleTo(offer, passengers.length)
    if (obstacle || !offer) return refuse(obstacle?.message ?? '', cabinGone)
    legs.push({ offer, request: leg, services: servicesOf(offer, leg.SelectBundledSaleProductTypeList) })
  }
  const [offers, isBusiness] = [legs.map(({ offer }) => offer), orderTerms.IsTravelBussiness !== 0]
  const booking = { world, member, isBusiness, legs, offers, request }
  const objection = objectionToForm(booking)
  if (objection) return refuse(objection)
  const terms = isBusiness ? businessTerms(booking) : { selfPaid: 0 }
  if (isRefusal(terms)) return terms
  const bill = billOf(booking)
  if (isRefusal(bill)) return bill

  const { lines, couponId, couponPrice, points } = bill
  const personal = isBusiness ? sumOf(lines.filter(({ isPersonal }) => isPersonal)) : 0
  const order = createOrder(world, {
    ...terms,
    product: 'flight',
    booker: member,
    details: tripOf(offers),
    lines,
    travellers: passengers.map(({ Name, Id, CustomerId, IdentityName, IdentityNo }) =>
      ({ name: Name, id: Id, customerId: CustomerId || undefined, identityName: IdentityName, identityNo: IdentityNo })),
    contact: { name: member.person.name, phone },
    selfPaid: Math.min(terms.selfPaid + personal, sumOf(lines)),
    earnedPoints: Math.round(pointsRateOf(member) * sumOf(lines) + 0.001),
    giveBack: offers.map(offer => takeSeats(world, offer, passengers.length)),
  })
  if (couponId) order.giveBack.push(spendCoupon(world, member, couponId, couponPrice))
  const [{ from, to }] = order.details.flights
  spendPoints(world, member, { serialNo: order.no, productLine: 5, descriptions: `${from.city}-${to.city} 积分抵扣`, points })
  order.giveBack.push(() => refundPoints(world, member, order.no))
  lastFlightsOf(world, member).set(isBusiness, { travellers: travellersIn(booking).flatMap(traveller => traveller ?? []), phone })

  const CanPay = order.state === 'toPay'
  const AdditionalProduct = { IsCanAdditional: !isBusiness, InsuranceInfoList: isBusiness ? [] : [baggage] }
  return okFields({ OrderSerialNo: order.no, IsBoss: CanPay, AuditStatus: CanPay ? 0 : 1, CanPay, AdditionalProduct })
}
