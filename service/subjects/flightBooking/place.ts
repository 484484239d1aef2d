import type { LegOrder, OrderTerms } from '../../../src/common/endpoints/flight/orderFormTypes'
import { okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { priceCoupon, spendCoupon } from '../coupons/coupons'
import type { FlightTrip } from '../flightOrders/product'
import { isRefusal } from '../hotelBooking/offers'
import type { Member } from '../members/members'
import { businessTermsOf } from '../orderForm/business'
import type { Verdict } from '../orderForm/verdict'
import { createOrder } from '../orders/orders'
import { type PriceLine, sumOf } from '../orders/record'
import { deductPoints, pointsRateOf, refundPoints, spendPoints } from '../points/points'
import { findTraveller } from '../travellers/travellers'
import { baggage } from './cases'
import { lastFlightsOf, mostTravellers } from './submitInfo'

/** What is sold, at home or abroad. */
export interface Sale {
  details: FlightTrip
  isInternational?: boolean
  lines: (PriceLine & { isPersonal?: boolean })[]
  /** The only certificates that the fare takes. */
  certificates?: { types: number[], message: string }
  /** Why it cannot be sold as it was asked for. */
  objection?: string | false
  judge(): { verdict: Verdict, excess: number }
  /** Takes the seats, and tells how to give them back. */
  take(): (() => void)[]
}

interface Booking {
  world: World
  member: Member
  isBusiness: boolean
  sale: Sale
  request: LegOrder & OrderTerms
}

const travellersIn = ({ world, member, request }: Booking) => request.BookPassengerList.map(({ Id, CustomerId }) =>
  findTraveller(world, member, { Id, CustomerId }))

function objectionToTravellers(booking: Booking) {
  const { request: { BookPassengerList: passengers }, sale: { certificates }, isBusiness } = booking
  const travellers = travellersIn(booking)
  if (!passengers.length) return '请添加乘机人'
  if (passengers.length > mostTravellers) return `每单最多${mostTravellers}位乘机人`
  for (const [place, { Name, IdentityNo, IdentityType }] of passengers.entries()) {
    const traveller = travellers[place]
    if (!traveller) return `没有找到乘机人${Name}`
    if (travellers.indexOf(traveller) < place) return `${Name}不能重复乘机`
    if (!IdentityNo) return `请补充${Name}的证件信息`
    if (certificates && !certificates.types.includes(IdentityType ?? 0)) return certificates.message
    if (isBusiness && (traveller.Message || traveller.Pop)) return `${Name}${traveller.Message || traveller.Pop}`
  }
}

function billOf(booking: Booking) {
  const { world, member, isBusiness, request } = booking
  const lines = [...booking.sale.lines]
  const couponId = request.UsedCoupons?.[0]?.CouponId
  const coupon = couponId ? priceCoupon(world, member, couponId, { productType: 5, isBusiness, amount: sumOf(lines) }) : undefined
  if (coupon && 'refusal' in coupon) return refuse(coupon.refusal, '0009')
  if (coupon) lines.push({ kind: 'coupon', name: coupon.name, price: -coupon.yuan, count: 1 })

  const points = request.IsUseBonusPointsPay && !isBusiness ? deductPoints(world, member, lines) : 0
  return { lines, couponId, couponPrice: coupon?.yuan ?? 0, points }
}

function businessTerms({ world, member, sale, request }: Booking) {
  const { verdict, excess } = sale.judge()
  const isSelfPaid = !!request.IsSelfPaid && excess > 0
  const terms = businessTermsOf(world, member, verdict, { ...request, IsSelfPaid: isSelfPaid })
  return isRefusal(terms) ? terms : { ...terms, selfPaid: isSelfPaid ? excess : 0 }
}

/** Nothing is taken before everything has been checked. */
export function placeFlightOrder(world: World, member: Member, request: Booking['request'], sale: Sale) {
  const { BookPassengerList: passengers, ContactPhone: phone } = request
  const isBusiness = request.IsTravelBussiness !== 0
  const booking = { world, member, isBusiness, sale, request }
  const objection = (!/^1\d{10}$/.test(phone) && '联系人手机号不正确') || objectionToTravellers(booking) || sale.objection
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
    details: sale.details,
    isInternational: !!sale.isInternational,
    lines,
    travellers: passengers.map(({ Name, Id, CustomerId, IdentityName, IdentityNo }) =>
      ({ name: Name, id: Id, customerId: CustomerId || undefined, identityName: IdentityName, identityNo: IdentityNo })),
    contact: { name: member.person.name, phone },
    selfPaid: Math.min(terms.selfPaid + personal, sumOf(lines)),
    earnedPoints: Math.round(pointsRateOf(member) * sumOf(lines) + 0.001),
    giveBack: sale.take(),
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
