/*
 * Turns a booking form into a hotel order. `submitOrder` fetches a firm quote, puts the form
 * through the objections, has a business stay judged, and draws up the bill; a refusal from any of
 * these steps ends the submission and is returned as it is. Only then does it create the order,
 * take the rooms, and spend the coupon and the points. The helpers share one `Booking`, which they
 * read but don't alter.
 */
import { couponRefused, priceExpired } from '../../../src/common/endpoints/hotel/booking'
import { cardGuarantee, type HotelOrderRequest } from '../../../src/common/endpoints/hotel/bookingTypes'
import { ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { spendCoupon } from '../coupons/coupons'
import type { Stay } from '../hotelOrders/product'
import { objectionToRooms, type Quote, takeRooms } from '../hotels/quotes'
import { rateInfoOf } from '../hotels/roomViews'
import type { Member } from '../members/members'
import { businessTermsOf } from '../orderForm/business'
import { moveOn } from '../orders/life'
import { createOrder } from '../orders/orders'
import { type PriceLine, sumOf } from '../orders/record'
import { deductPoints, pointsRateOf, refundPoints, spendPoints } from '../points/points'
import { findTraveller } from '../travellers/travellers'
import { isAbroad, policyOf, termsOf } from './cases'
import { isFirstForm, serviceLinesOf } from './firstForm'
import { couponOff, expiry, firmQuote, isRefusal, lastStaysOf, mostRoomsOf, stayAsked, supplierCouponsOf } from './offers'
import { judgeStay } from './standard'

interface Booking {
  world: World
  member: Member
  quote: Quote
  request: HotelOrderRequest
}

/**
 * Pairs each resident with the traveller on record, looked up anew at each call. A guest typed in
 * by name alone may have none.
 */
const guestsOf = ({ world, member, request }: Booking) => request.ResidentInfos.map(resident =>
  ({ ...resident, traveller: findTraveller(world, member, { Id: resident.ResidentId, CustomerId: resident.CustomerId }) }))

/**
 * Looks only at whether a gift pack was asked for. That its id is the quote's own is checked in
 * `objectionToForm`, which therefore has to come before the bill.
 */
const giftIn = ({ quote, request }: Booking) => request.HotelGiftPackageId ? termsOf(quote).gift : undefined

/**
 * Gives the text of the first objection, or undefined if the guests fit the rooms.
 */
function objectionToGuests(booking: Booking) {
  const { quote: { room, isBusiness }, request: { RoomCount } } = booking
  const guests = guestsOf(booking)
  // Rooms are numbered from 1, so the first count belongs to room 1. Two rooms with both guests in
  // room 1 give [2, 0], and the zero is refused below.
  const counts = Array.from({ length: RoomCount }, (_, index) => guests.filter(({ RoomIndex }) => RoomIndex === index + 1).length)
  if (counts.includes(0) || guests.some(({ RoomIndex }) => RoomIndex > RoomCount)) return '入住人与房间数不符'
  if (Math.max(...counts) > room.people) return `每间房最多入住${room.people}人`
  for (const [place, { traveller, ResidentId, CustomerId, ResidentName }] of guests.entries()) {
    // Only a guest who carries an id has to be on record; a bare name passes.
    if (!traveller && (ResidentId || CustomerId)) return `没有找到入住人${ResidentName}`
    // `findIndex` gives the first place of the same traveller, so the second mention is refused,
    // even within one room. The comparison is by identity and needs `findTraveller` to return the
    // same object for the same person.
    if (traveller && guests.findIndex(other => other.traveller === traveller) < place) return `${ResidentName}不能同时入住两间房`
    if (isBusiness && (traveller?.Message || traveller?.Pop)) return `${ResidentName}${traveller.Message || traveller.Pop}`
  }
}

/**
 * The first objection in the chain wins. Without one the result may be false, undefined or an
 * empty string, so callers should test only whether it is truthy.
 */
function objectionToForm(booking: Booking) {
  const { quote, request: { RoomCount, ContactsInfo, FlightInfo, HotelGiftPackageId } } = booking
  const { needsEmail, needsFlight, gift } = termsOf(quote)
  /** The first generation's form has no fields for either. */
  const canAsk = !isFirstForm(booking.request)
  return objectionToRooms(quote, RoomCount)
    || (RoomCount > mostRoomsOf(quote) && `每单最多预订${mostRoomsOf(quote)}间`)
    || (!/^1\d{10}$/.test(ContactsInfo.PhoneNum ?? '') && '联系人手机号不正确')
    || (needsEmail && canAsk && !ContactsInfo.Email && '该酒店需要联系人邮箱')
    || (needsFlight && canAsk && !FlightInfo?.TicketNo && '该价格须与机票一同预订')
    || (HotelGiftPackageId && HotelGiftPackageId !== gift?.ProductId && '礼包已下架')
    || objectionToGuests(booking)
}

/** What the enterprise makes of a business stay. */
function businessTerms(booking: Booking) {
  const { world, member, quote: { hotel, price, nights }, request } = booking
  const giftPrice = giftIn(booking)?.SalsePrice ?? 0
  const residents = request.ResidentInfos
  const { verdict, excess, cashBack } = judgeStay(world, member, { hotel, price, nights: nights.length, giftPrice, residents })
  // The guests pay the excess themselves only if there is one and each of them has a `CustomerId`;
  // otherwise the wish is dropped before the terms are drawn up.
  const isSelfPaid = !!request.IsSelfPaid && excess > 0 && residents.every(({ CustomerId }) => CustomerId)
  // The reason may come in either field. An empty `BreakRuleMsg` still counts as given; only a
  // missing one falls back to `Reson`.
  const BreakRuleMsg = request.BreakRuleMsg ?? request.Reson
  const terms = businessTermsOf(world, member, verdict, { ...request, BreakRuleMsg, IsSelfPaid: isSelfPaid }, { needsDepartment: true })
  return isRefusal(terms) ? terms : { ...terms, selfPaid: isSelfPaid ? excess : 0, cashBack: cashBack.TotalCashBackPrice ?? 0 }
}

/** Room and gift pack, then the member's coupon, the supplier's, and last the points. */
function billOf(booking: Booking, selfPaid: number) {
  const { world, member, quote, request } = booking
  const gift = giftIn(booking)
  const { room, price, nights } = quote
  const lines: PriceLine[] = [{ kind: 'room', name: room.name, price, count: request.RoomCount, nights: nights.length }]
  if (gift) lines.push({ kind: 'pack', name: gift.ProductName, price: gift.SalsePrice ?? 0, count: 1 })
  if (quote.rate.isInsured) lines.push({ kind: 'insurance', name: '酒店取消险', price: 0, count: 1 })
  // Taken before the service lines are added, so the coupon is reckoned on room and pack alone.
  const amount = sumOf(lines)
  lines.push(...serviceLinesOf(member, request, nights.length))
  // Caps each reduction at what the lines still come to, so the bill can't fall below zero: on
  // 100, coupons of 80 and 50 take off 80 and then 20. Every call sees the reductions made before
  // it.
  const takeOff = (name: string, yuan: number) => lines.push({ kind: 'coupon', name, price: -Math.min(yuan, sumOf(lines)), count: 1 })

  // Where the policy says so, the coupon is measured without the self-paid part: 1000 with 200
  // self-paid gives 800. If the self-paid part reaches the whole amount, the full amount is used.
  const base = policyOf(member).IsEnterpriseCouponNonCheck && selfPaid < amount ? amount - selfPaid : amount
  const coupon = request.HotelCouponId ? couponOff(world, member, quote, request.HotelCouponId, amount, base) : undefined
  if (coupon && 'refusal' in coupon) return refuse(coupon.refusal, couponRefused)
  if (coupon) takeOff(coupon.name, coupon.yuan)
  // Only abroad, and not on the first form, does the supplier's reduction count for every room.
  const reducedRooms = isAbroad(quote) && !isFirstForm(request) ? request.RoomCount : 1
  for (const { Name, Amount } of supplierCouponsOf(quote, reducedRooms)) takeOff(Name, Amount)

  // Has to follow all coupons, since the points are worked out from the lines as reduced so far. A
  // business stay can't use them.
  const points = request.IsUseBonusPointsPay && !quote.isBusiness ? deductPoints(world, member, lines) : 0
  return { lines, couponPrice: coupon?.yuan ?? 0, points }
}

/**
 * Freezes quote and request into the details that the order keeps. `payNode` stays undefined for
 * online payment, which `payNodeOf` reads as 1. The bed wish is the first of the offered beds
 * whose id is among the special options.
 */
function stayOf({ quote, request }: Booking): Stay {
  const { hotel, room, rate, freeCancelUntil } = quote
  const { BreakfastrDesc = '', RuleInfos = [], IsInstantConfirmationDesc } = rateInfoOf(quote)
  const invoice = request.ApplyInvoiceInfo
  const { needsCard, isPaidThere, needsFlight, beds } = termsOf(quote)
  return {
    hotel,
    roomName: room.name,
    bed: quote.bed,
    breakfast: BreakfastrDesc,
    checkIn: request.CheckInDate!,
    checkOut: request.CheckOutDate!,
    rooms: Array.from({ length: request.RoomCount }, () => ({})),
    freeCancelUntil,
    isOnRequest: isAbroad(quote),
    mayTakeTime: !!IsInstantConfirmationDesc,
    payNode: needsCard ? cardGuarantee : isPaidThere ? 2 : undefined,
    benefits: RuleInfos.filter(({ IsSpecialRule }) => IsSpecialRule).map(({ Head, ruleInfoDetails, WarnInfo }) =>
      ({ name: Head, text: ruleInfoDetails?.[0]?.Content?.join('') ?? '', isPrivilege: true, warning: WarnInfo })),
    bedWish: beds?.find(({ Id }) => request.SpecialOptions.includes(Id))?.Name,
    insurance: rate.isInsured ? { status: 10, premium: 0 } : undefined,
    invoice: invoice && { title: invoice.InvoiceTitle, taxNo: invoice.InvoiceTaxNum },
    ticket: needsFlight ? request.FlightInfo : undefined,
  }
}

/** Nothing is taken before everything has been checked. */
export function submitOrder(world: World, member: Member, request: HotelOrderRequest) {
  const { PolicyPriceInfo: { PolicyId, UnitPrice }, ContactsInfo: { Name, PhoneNum = '', Email }, HotelCouponId } = request
  // `stayAsked` reads the dates under other names than this request uses.
  const stay = stayAsked({ ...request, ArrivalDate: request.CheckInDate, DepartureDate: request.CheckOutDate })
  const quote = firmQuote(world, member, PolicyId, stay)
  if (isRefusal(quote)) return quote
  const booking = { world, member, quote, request }
  const objection = objectionToForm(booking)
  // An expired quote or a changed price is told before any fault in the form, because correcting
  // the form wouldn't help then.
  const refusal = expiry(quote)
    ?? (UnitPrice !== quote.price ? refuse('房价已变动，请重新选择房型', priceExpired) : undefined)
    ?? (objection ? refuse(objection) : undefined)
  if (refusal) return refusal
  // The one case that takes rooms without an order: all that are left go, and what `takeRooms`
  // returns is dropped, so nothing here gives them back.
  if (quote.has('sold meanwhile')) {
    takeRooms(world, quote, quote.left)
    return refuse('该房型已售完')
  }

  // A private stay has no terms, but the bill and the order still need a self-paid amount.
  const terms = quote.isBusiness ? businessTerms(booking) : { selfPaid: 0 }
  if (isRefusal(terms)) return terms
  const bill = billOf(booking, terms.selfPaid)
  if (isRefusal(bill)) return bill

  const { lines, couponPrice, points } = bill
  const guests = guestsOf(booking)
  // `terms` is spread first so that `selfPaid` can be replaced below: the excess was found before
  // the coupons, and 300 on a bill of 250 becomes 250. The 0.001 lifts a half that floating point
  // left just short, such as 100.4999999, so that it rounds up to 101. `giveBack` gathers what
  // undoes each taking.
  const order = createOrder(world, {
    ...terms,
    product: 'hotel',
    booker: member,
    details: stayOf(booking),
    lines,
    isInternational: isAbroad(quote),
    travellers: guests.map(({ ResidentName, ResidentId, CustomerId, RoomIndex }) =>
      ({ name: ResidentName, id: ResidentId, customerId: CustomerId || undefined, room: RoomIndex })),
    contact: { name: Name || member.person.name, phone: PhoneNum, email: Email },
    selfPaid: Math.min(terms.selfPaid, sumOf(lines)),
    earnedPoints: Math.round(pointsRateOf(member) * sumOf(lines) + 0.001) + (rateInfoOf(quote).ExtraBonusPointsAmount ?? 0),
    giveBack: [takeRooms(world, quote, request.RoomCount)],
  })
  // Has to come before the state is read for `CanPay`: an order paid at the hotel passes from
  // `toPay` to `paid` without an online payment.
  moveOn(world, order)
  if (HotelCouponId) order.giveBack.push(spendCoupon(world, member, HotelCouponId, couponPrice))
  spendPoints(world, member, { serialNo: order.no, productLine: 1, descriptions: `${quote.hotel.name} 积分抵扣`, points })
  order.giveBack.push(() => refundPoints(world, member, order.no))

  // Only the guests of room 1 who are on record are remembered; bare names are left out. Business
  // and private stays are kept apart by the key below.
  const firstRoom = guests.flatMap(({ RoomIndex, traveller }) => RoomIndex === 1 && traveller ? [traveller] : [])
  lastStaysOf(world, member).set(quote.isBusiness, { guests: firstRoom, phone: PhoneNum, email: Email })
  return ok({ OrderSerialNo: order.no, CanPay: order.state === 'toPay' })
}
