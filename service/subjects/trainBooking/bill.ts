import { orderRefusals } from '../../../src/common/endpoints/train/booking'
import type { GrabOrder } from '../../../src/common/endpoints/train/bookingTypes'
import { refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { priceCoupon } from '../coupons/coupons'
import type { Member } from '../members/members'
import { type PriceLine, sumOf } from '../orders/record'
import { deductPoints } from '../points/points'
import { fareOf, type FoundTicket, grabPackages } from '../trains/tickets'
import type { RunningTrain } from '../trains/trains'
import { insurancesOf, topspeedTicket } from './cases'
import { serviceLinesOf, type Submitted } from './firstForm'
import { chargeOf } from './info'

export interface Booking {
  world: World
  member: Member
  isBusiness: boolean
  tickets: [FoundTicket, ...FoundTicket[]]
  /** The ticket mode's `Type`. */
  mode?: number
  /** `trains`: all that it may take. */
  grab?: GrabOrder & { trains: RunningTrain[] }
  request: Submitted
}

export const packageOf = ({ GrabbingId }: GrabOrder) => grabPackages.find(({ ProductId }) => ProductId === GrabbingId)

/** A grab is charged at the dearest ticket that it may get. */
function fareFor({ seat }: FoundTicket, grab: Booking['grab']) {
  if (!grab) return fareOf(seat)
  const seats = grab.trains.flatMap(({ trainSeatList }) => trainSeatList)
  return Math.max(...seats.filter(({ Code }) => Code === seat.Code || grab.SeatCodes.includes(Code)).map(({ MaxPrice }) => MaxPrice))
}

function linesOf({ world, member, tickets, mode, grab, request }: Booking) {
  const lines: (PriceLine & { isPersonal?: boolean })[] = []
  const add = (kind: PriceLine['kind'], name: string, price: number, isPersonal?: boolean) =>
    lines.push({ kind, name, price, count: request.BookPassengerList.length, isPersonal })
  // The first generation's grab has no ticket mode.
  const charge = !(grab && request.isFirstForm) && chargeOf(world, mode)
  const insurances = insurancesOf(world, tickets).filter(({ InsuranceId }) => request.InsuranceIds?.includes(InsuranceId))

  for (const [index, ticket] of tickets.entries()) {
    const leg = tickets.length > 1 ? `(第${index + 1}程)` : ''
    add('fare', `成人票${leg}`, fareFor(ticket, grab))
    if (charge) add('pack', `${charge.Name}${leg}`, charge.Price, charge.IsSelfPay)
    for (const { InsuranceName, SalsePrice, IsSelfPay } of insurances) add('insurance', `${InsuranceName}${leg}`, SalsePrice, IsSelfPay)
  }
  const speed = grab && packageOf(grab)
  if (speed) add('pack', speed.Title, speed.Price, speed.IsSelfPay)
  if (request.TopspeedTicketId) add('pack', topspeedTicket.ProductName, topspeedTicket.SalsePrice, topspeedTicket.IsSelfPay)
  lines.push(...serviceLinesOf(member, tickets[0], request))
  return lines
}

/** `ownExcess`: what the traveller has agreed to pay above the standard. A coupon only lowers the enterprise's share. */
export function billOf(booking: Booking, ownExcess: number) {
  const { world, member, isBusiness, request } = booking
  const lines = linesOf(booking)
  const amount = sumOf(lines)
  const selfPaid = isBusiness ? Math.min(amount, ownExcess + sumOf(lines.filter(({ isPersonal }) => isPersonal))) : 0

  const couponId = request.UsedCoupons?.[0]?.CouponId
  const coupon = couponId ? priceCoupon(world, member, couponId, { productType: 6, isBusiness, amount }) : undefined
  if (coupon && 'refusal' in coupon) return refuse(coupon.refusal, orderRefusals.correctable)
  const couponPrice = Math.min(coupon?.yuan ?? 0, amount - selfPaid)
  if (coupon) lines.push({ kind: 'coupon', name: coupon.name, price: -couponPrice, count: 1 })

  const points = request.IsUseBonusPointsPay && !isBusiness ? deductPoints(world, member, lines) : 0
  return { lines, selfPaid, couponId, couponPrice, points }
}
