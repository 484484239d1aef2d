import type { Dayjs } from 'dayjs'
import type { OrderPassenger } from '../../../src/common/endpoints/orders/detail'
import type { OrderInsurance, ValueAddServices } from '../../../src/common/endpoints/orders/services'
import type { World } from '../../machinery/world'
import { orderWithNo } from './orders'
import { statusOf } from './products'
import { hasFailed, type Order, type OrderTraveller, type PriceLine, sumOf } from './record'
import { pointsOf } from './views'

/** "2小时20分" */
export function durationText(from: Dayjs, to: Dayjs) {
  const minutes = to.diff(from, 'minute')
  return `${minutes >= 60 ? `${Math.floor(minutes / 60)}小时` : ''}${minutes % 60}分`
}

/** The travellers of a flight, a train or a ride. */
export const passengersOf = (order: Order) => order.travellers.map((traveller): OrderPassenger => ({
  PassengerId: traveller.id,
  Name: traveller.name,
  IdentityTypeName: traveller.identityName,
  IdentityNo: traveller.identityNo,
  TicketNo: traveller.ticketNo,
  SeatNo: traveller.seat,
  StatusStr: statusOf(order).title,
}))

const isTicket = ({ kind }: PriceLine) => kind === 'fare' || kind === 'airFare'

/** How many of a line are these travellers'. */
function countFor(line: PriceLine, order: Order, travellers: OrderTraveller[]) {
  const isHis = ({ tier }: OrderTraveller) => line.tier === undefined || line.tier === tier
  const holders = order.travellers.filter(traveller => !traveller.movedTo && isHis(traveller)).length
  return Math.ceil(line.count / Math.max(1, holders)) * travellers.filter(isHis).length
}

/** What these travellers' tickets are made of. */
export const ticketLinesFor = (order: Order, travellers: OrderTraveller[]) => order.lines.filter(isTicket)
  .map(line => ({ ...line, count: countFor(line, order, travellers) }))
  .filter(({ count }) => count)

/** Takes them out of the order, for one of their own. */
export function splitTickets(order: Order, travellers: OrderTraveller[]) {
  const lines = ticketLinesFor(order, travellers)
  for (const line of order.lines.filter(isTicket)) line.count -= countFor(line, order, travellers)
  order.lines = order.lines.filter(({ count }) => count)
  return lines
}

/** Equal lines as one. */
export function merged(lines: PriceLine[]) {
  const isSame = (one: PriceLine) => (other: PriceLine) => (['name', 'price', 'tier'] as const).every(key => one[key] === other[key])
  return lines
    .filter((line, index) => lines.findIndex(isSame(line)) === index)
    .map(line => ({ ...line, count: lines.filter(isSame(line)).length }))
}

const claimedOnline = 6

/** The policies of a flight or a train, one for each traveller once they are paid. Those of flights are claimed online. */
export const policiesOf = (order: Order) => order.lines.filter(({ kind }) => kind === 'insurance').map((line, place): OrderInsurance => ({
  InsuranceTypeName: line.name,
  InsuranceType: order.product === 'flight' ? claimedOnline : 1,
  Price: line.price,
  RecognizeeInfoList: order.travellers.map(({ name, isRefunded }, index) => {
    if (!order.payment) return { Name: name, OrderStatusDesc: '待支付' }
    const InsuranceNo = `P${order.no}${place}${index}`
    return isRefunded || hasFailed(order)
      ? { Name: name, InsuranceNo, OrderStatusDesc: '已退保' }
      : { Name: name, InsuranceNo, OrderStatusDesc: '已投保', ClaimUrl: `/partners/insurer/claim?from=app&policy=${InsuranceNo}` }
  }),
}))

/** What was bought or gained with the tickets of a flight or a train. */
export function ticketServicesOf(order: Order): ValueAddServices {
  const linesOf = (kind: PriceLine['kind']) => order.lines.filter(line => line.kind === kind)
  const [coupons, packs, insurances] = [linesOf('coupon'), linesOf('pack'), linesOf('insurance')]
  const hasAny = coupons.length || packs.length || insurances.length || order.earnedPoints
  if (hasFailed(order) || !hasAny) return { IsHasValueAddService: false }
  const RecognizeeInfoList = order.travellers.map(({ name, isRefunded }) =>
    ({ Name: name, OrderStatusDesc: isRefunded ? '已退保' : order.payment ? '已投保' : '待支付' }))
  return {
    IsHasValueAddService: true,
    UsedCouponList: coupons.map(({ name }) => ({ ProductName: name })),
    ValueServiceList: packs.map(({ name, price, count }) =>
      ({ UnitPrice: price, ProductNumber: count, YouxiangProduct: { YouXiangServiceInfo: { Title: name, Description: name } } })),
    InsuranceList: insurances.map(({ name, price }) => ({ InsuranceTypeName: name, Price: price, RecognizeeInfoList })),
    OrderBonusPointsInfo: { TotalBonusPointsAmount: order.earnedPoints, PassengerBonusPointsDetailList: pointsOf(order) },
  }
}

/** What a coupon or points took off these tickets. They come back themselves, so it is not paid out. */
export function discountLines({ lines, travellers }: Order, count: number): PriceLine[] {
  const holders = travellers.filter(({ movedTo }) => !movedTo).length
  const discount = -sumOf(lines.filter(({ kind }) => kind === 'coupon' || kind === 'points')) / holders * count
  return discount ? [{ kind: 'coupon', name: '优惠及积分抵扣', price: Math.round(discount * 100) / 100, count: 1 }] : []
}

/** The terms of a change or a refund are read: what may have happened to them since the last time. */
export function termsRead(world: World, no: string) {
  const order = orderWithNo(world, no)
  if (!order) return
  order.termsRead = (order.termsRead ?? 0) + 1
  if (order.termsRead > 1 && world.has('order: returned on another phone meanwhile', no)) order.travellers[0]!.isRefunded = true
}
/** Yuan for each ticket. */
export const riseOf = (world: World, { no, termsRead = 0 }: Order) =>
  world.has('order: fees rise while he reads', no) ? Math.min(termsRead, 3) * 5 : 0

export const refundLine = (travellers: { name: string }[], amount: number): PriceLine =>
  ({ kind: 'refund', name: `退票退款（${travellers.map(({ name }) => name).join('、')}）`, price: -amount, count: 1 })
