import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { endOf, productOf } from './products'
import { hasFailed, type Order, type OrderState } from './record'

/** How long an order may stay in a state. */
export const minutesAllowed: Partial<Record<OrderState, number>> = { approving: 48 * 60, toPay: 30 }

const listeners = new Map<string, (order: Order, world: World) => void>()

/** Hears of every order that has come into a new state, as the points ledger must. `subject` names the listener. */
export function whenOrderMoves(subject: string, listener: (order: Order, world: World) => void) {
  listeners.set(subject, listener)
}

/** The only way into another state. */
export function moveTo(world: World, order: Order, state: OrderState, at = world.clock.now()) {
  const minutes = minutesAllowed[state]
  Object.assign(order, { state, since: at, deadline: minutes ? at.add(minutes, 'minute') : undefined })
  if (hasFailed(order)) {
    order.isNewFailure = state !== 'cancelled'
    for (const approval of [order.approval, order.otherApproval]) if (approval?.state === 'waiting') approval.state = 'withdrawn'
    for (const giveBack of order.giveBack.splice(0)) giveBack()
  }
  for (const listener of listeners.values()) listener(order, world)
}

/** Catches up with the world's clock. */
export function moveOn(world: World, order: Order) {
  const now = world.clock.now()
  if (order.deadline && !order.outlivesDeadline && !now.isBefore(order.deadline)) moveTo(world, order, 'expired', order.deadline)
  productOf(order).moveOn?.(order, world)
  // A ticket that nobody has used stays open.
  const isOver = order.state === 'confirmed' && now.isAfter(endOf(order)) && !world.has('flight: missed', order.no)
  if (isOver) moveTo(world, order, 'done', endOf(order))
}

/** For a product's `moveOn`: the supplier confirms so many seconds after the payment. */
export function confirmAfter(world: World, order: Order, seconds: number) {
  const due = order.since.add(seconds, 'second')
  if (order.state === 'paid' && !world.clock.now().isBefore(due)) moveTo(world, order, 'confirmed', due)
}

// Each of these gives the reason when the order does not allow it.

export function payOrder(world: World, order: Order, payType: number): string | undefined {
  const now = world.clock.now()
  if (order.payment) return '订单已支付，请勿重复支付'
  if (order.state === 'approving') return '订单审批通过后才能支付'
  if (order.state !== 'toPay' || order.deadline?.isBefore(now)) return '订单已取消，无法支付'
  order.payment = { type: payType, at: now }
  moveTo(world, order, 'paid')
  moveOn(world, order)
}

export function cancelOrder(world: World, order: Order): string | undefined {
  if (hasFailed(order)) return '订单不存在或已取消'
  if (order.state === 'done') return '行程已结束，无法取消'
  moveTo(world, order, 'cancelled')
}

export function revokeOrder(world: World, member: Member, order: Order): string | undefined {
  if (order.booker !== member) return '只有预订人可以撤销订单'
  if (order.state !== 'approving') return '订单已不在审批中，无法撤销'
  moveTo(world, order, 'revoked')
}
