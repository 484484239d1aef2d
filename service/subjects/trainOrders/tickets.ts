import type { PassengerId, TicketedTrain, TicketHolder } from '../../../src/common/endpoints/train/changeAndRefund'
import { weekday } from '../../machinery/clock'
import type { World } from '../../machinery/world'
import { cities } from '../cities/cities'
import type { Member } from '../members/members'
import { noSuchOrder, ownOrder } from '../orders/orders'
import { type Order, type OrderTraveller, sumOf } from '../orders/record'
import { durationText, ticketLinesFor } from '../orders/tickets'
import { timeText } from '../orders/views'
import { trainsOf } from '../trains/trains'
import type { BookedTrain } from './product'

export type TrainOrder = Order<'train'>

export const cityOf = (station: string) => cities.find(({ name }) => station.startsWith(name))!

/** His place in the order: travellers from outside have no id of their own. */
export const idOf = (order: TrainOrder, traveller: OrderTraveller) => order.travellers.indexOf(traveller) + 1

export const stillTravels = ({ movedTo, isRefunded }: OrderTraveller) => !movedTo && !isRefunded

export const paidFareOf = (order: TrainOrder, traveller: OrderTraveller) => sumOf(ticketLinesFor(order, [traveller]))

export const holderOf = (order: TrainOrder, traveller: OrderTraveller): TicketHolder =>
  ({ Id: idOf(order, traveller), Name: traveller.name, IdentityTypeName: traveller.identityName, IdentityNo: traveller.identityNo })

export const ticketedTrainOf = ({ trainNo, from, to, departs, arrives }: BookedTrain): TicketedTrain => ({
  TrainNo: trainNo,
  DepartStationName: from,
  DepartTime: timeText(departs),
  DepartDate: weekday(departs),
  ArriveStationName: to,
  ArriveTime: timeText(arrives),
  ArriveDate: weekday(arrives),
  LastTime: durationText(departs, arrives),
})

/** An enterprise wants to know why a ticket is given up. */
export const ownReasonsOf = ({ business }: TrainOrder) => business
  ? [{ ReasonId: 161, Reason: '会议时间调整' }, { ReasonId: 162, Reason: '出差计划变更' }, { ReasonId: 142, Reason: '其他原因' }]
  : []

export const noOnlineChange = '中转车票不支持在线改签，请联系客服办理'

function obstacleTo(world: World, order: TrainOrder, travellers: OrderTraveller[], verb: '改签' | '退票') {
  const gone = travellers.find(traveller => !stillTravels(traveller))
  const { trains, isChanged } = order.details
  if (gone) return `${gone.name}的车票已${gone.isRefunded ? '退票' : '改签'}`
  if (order.state !== 'confirmed') return `订单当前状态不能${verb}`
  if (order.change) return '订单有未完成的改签申请，请先完成或撤销'
  // Who has missed his connection returns the ticket for its second train.
  const last = verb === '退票' ? trains.at(-1)! : trains[0]
  if (last.departs.isBefore(world.clock.now())) return `列车已发车，请到车站办理${verb}`
  if (verb === '改签' && isChanged) return '一张车票只可改签一次'
  if (verb === '改签' && trains.length > 1) return noOnlineChange
}

/** The member's order and these passengers of it, if all of them may. */
export function ticketsFor(world: World, member: Member, no: string, ids: PassengerId[], verb: '改签' | '退票') {
  const order = ownOrder(world, member, no, 'train')
  if (!order) return { refusal: noSuchOrder }
  const travellers = order.travellers.filter(traveller => ids.map(Number).includes(idOf(order, traveller)))
  if (!travellers.length || travellers.length !== ids.length) return { refusal: '请选择乘车人' }
  const refusal = obstacleTo(world, order, travellers, verb)
  return refusal ? { refusal } : { order, travellers }
}

/** Puts seats of the order on sale again. Should the whole order fail later, they must not come back twice. */
export function releaseSeats(world: World, order: TrainOrder, count: number) {
  for (const { trainNo, departs, seatCode } of order.details.trains) {
    if (!seatCode || order.details.isGrab) continue
    const sell = (count: number) => trainsOf(world).sell(trainNo, departs.format('YYYY-MM-DD'), seatCode, count)
    sell(-count)
    order.giveBack.push(() => sell(count))
  }
}
