import type { PassengerId } from '../../../src/common/endpoints/flight/changeAndRefund'
import type { World } from '../../machinery/world'
import { feesOf } from '../flights/rules'
import type { Member } from '../members/members'
import { noSuchOrder, ownOrder } from '../orders/orders'
import type { Order, OrderTraveller } from '../orders/record'
import { directionsOf, type FlightTrip } from './product'

export type FlightOrder = Order<'flight'>
export type Operation = 'change' | 'refund'

export const helpPhone = '4008000000\r\n'

/** His place in the order: travellers from outside have no id of their own. */
export const idOf = (order: FlightOrder, traveller: OrderTraveller) => order.travellers.indexOf(traveller) + 1

export const stillFlies = ({ movedTo, isRefunded }: OrderTraveller) => !movedTo && !isRefunded

/** The flight that a change is about: of a round trip, the first that has not left. */
export const nextFlightOf = (world: World, { details: { flights } }: FlightOrder) =>
  flights.find(({ departs }) => departs.isAfter(world.clock.now())) ?? flights.at(-1)!

export const hasConnection = (trip: FlightTrip) => directionsOf(trip).some(flights => flights.length > 1)

/** Why not, in a word and in full. */
export function obstacleOf(order: FlightOrder, traveller: OrderTraveller, operation: Operation): [string, string] | undefined {
  const verb = operation === 'change' ? '改签' : '退票'
  if (traveller.isRefunded) return ['已退票', `${traveller.name}的机票已退票`]
  if (traveller.movedTo) return ['已改签', `${traveller.name}已改签，请在改签单中办理`]
  if (order.state !== 'confirmed') return [`不可${verb}`, `订单当前状态不能${verb}`]
  if (order.change) return ['改签中', '订单有未完成的改签申请，请先完成或撤销']
  if (traveller.isCheckedIn) return ['已值机', `${traveller.name}已值机，请先取消值机后再${verb}`]
  if (operation === 'change' && hasConnection(order.details)) return ['不可改签', '中转机票不支持在线改签，请联系客服办理']
}

/** The member's order and these passengers of it, if all of them may. */
export function ticketsFor(world: World, member: Member, no: string, ids: PassengerId[] = [], operation: Operation = 'change') {
  const order = ownOrder(world, member, no, 'flight')
  if (!order) return { refusal: noSuchOrder }
  const travellers = order.travellers.filter(traveller => ids.map(Number).includes(idOf(order, traveller)))
  if (!travellers.length || travellers.length !== ids.length) return { refusal: '请选择乘机人' }
  const obstacle = travellers.map(traveller => obstacleOf(order, traveller, operation)).find(Boolean)
  return obstacle ? { refusal: obstacle[1] } : { order, travellers }
}

/** From so many hours before departure on, each line of the airline's fees holds. */
const feeHours = { atHome: [7 * 24, 48, 4, -Infinity], abroad: [0, -Infinity] }

/** Services with which a ticket is changed or returned for nothing, until so many hours before departure. */
const freeServices = { change: ['免费改期', '免费退改'], refund: ['免费退改'] }
const freeHours = 2

/** Yuan that the airline keeps of a fare now. */
export function feeOf(world: World, order: FlightOrder, fare: number, operation: Operation) {
  const hoursLeft = nextFlightOf(world, order).departs.diff(world.clock.now(), 'hour')
  if (hoursLeft >= freeHours && order.lines.some(({ name }) => freeServices[operation].includes(name))) return 0
  const line = feeHours[order.isInternational ? 'abroad' : 'atHome'].findIndex(hours => hoursLeft >= hours)
  const [, refund, change] = feesOf(order.isInternational)[line]!
  return Math.round(fare * { refund, change }[operation])
}
