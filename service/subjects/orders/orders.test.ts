/*
 * Runs orders through their life in a fresh world: approval, payment, the four ways of failing
 * tested here, and who may see them. Importing the app for its side effects registers what the
 * orders rely on.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createWorld, type World } from '../../machinery/world'
import '../../app'
import { fixedStay } from '../hotelOrders/fixed'
import type { PersonName } from '../members/people'
import { approvalsOf, decide, waitsFor } from './approvals'
import { fixing } from './fixing'
import { cancelOrder, payOrder, revokeOrder } from './life'
import { createOrder, memberNamed, orderWithNo, visibleOrder } from './orders'
import { totalOf } from './record'

let world: World
// The tests set the clock and alter orders, so each needs its own world.
beforeEach(() => void (world = createWorld('2026-03-16 10:00')))

const member = (name: PersonName) => memberNamed(world, name)

function book(...approvers: PersonName[]) {
  const { by, level } = fixing(world)
  const giveBack = vi.fn()
  const stay = fixedStay(world, 321001, 2, 3, { price: 9.9 })
  // With no approvers the levels are empty and the order starts in toPay, otherwise in approving.
  const order = createOrder(world, { ...by('traveller'), ...stay, levels: approvers.map(name => level(name)), giveBack: [giveBack] })
  // Looking the order up again matters: orderWithNo runs moveOn, which applies whatever the clock
  // has brought due.
  return { order, giveBack, state: () => orderWithNo(world, order.no)!.state }
}

test('an order passes its approvers in turn, is paid once, and ends with the stay', () => {
  const { order, state, giveBack } = book('approver', 'director')
  const approval = approvalsOf(world).find(({ no }) => no === order.no)!
  expect(payOrder(world, order, 97)).toBe('订单审批通过后才能支付')
  expect(decide(world, member('director'), approval, true)).toBe('您不是当前审批人')
  decide(world, member('approver'), approval, true)
  expect([state(), waitsFor(member('approver'), approval)]).toEqual(['approving', false])
  decide(world, member('director'), approval, true)

  // The entries run from left to right, so the second payment meets an order already paid.
  expect([payOrder(world, order, 97), state(), payOrder(world, order, 1)]).toEqual([undefined, 'confirmed', '订单已支付，请勿重复支付'])
  world.clock.set('2026-03-21 12:01')
  // The total is 990 fen times 3, or 2970, divided by 100 only at the end. Being done is no
  // failure, so nothing is given back.
  expect([state(), totalOf(order), giveBack.mock.calls.length]).toEqual(['done', 29.7, 0])
})

// The expired case has no approvers, so its 30 minutes to pay run from 10:00 to 10:30, and 10:31
// is past them.
test.each<[string, PersonName[], (order: ReturnType<typeof book>['order']) => unknown]>([
  ['rejected', ['approver'], order => decide(world, member('approver'), order.approval!, false)],
  ['revoked', ['approver'], order => revokeOrder(world, member('traveller'), order)],
  ['expired', [], () => world.clock.set('2026-03-16 10:31')],
  ['cancelled', ['approver'], order => cancelOrder(world, order)],
])('an order that is %s gives back once what it took, and waits for nobody', (ending, approvers, end) => {
  const { order, state, giveBack } = book(...approvers)
  end(order)
  expect(state()).toBe(ending)
  expect([cancelOrder(world, order), payOrder(world, order, 1)]).toEqual(['订单不存在或已取消', '订单已取消，无法支付'])
  // Failing empties the giveBack list, so the refused second cancellation cannot run it again.
  expect([giveBack.mock.calls.length, order.approval?.state === 'waiting']).toEqual([1, false])
})

test('an order is seen by those whom it concerns, and by a colleague with its link', () => {
  const { no, booker } = book('approver').order
  const sees = (name: PersonName, bookerId?: string) => !!visibleOrder(world, member(name), no, 'hotel', bookerId)
  // The link helps the owner but not the member of another enterprise, as visibleOrder compares
  // enterprises first.
  expect([sees('approver'), sees('owner'), sees('owner', booker.MemberId), sees('classic', booker.MemberId)])
    .toEqual([true, false, true, false])
})
