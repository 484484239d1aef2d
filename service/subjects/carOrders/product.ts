import { payTypes } from '../../../src/common/endpoints/payment/pay'
import type { World } from '../../machinery/world'
import { confirmAfter, moveTo, payOrder } from '../orders/life'
import { defineProduct } from '../orders/products'
import { type Order, totalOf } from '../orders/record'
import { pointsFor, spendPoints } from '../points/points'
import { arrivalOf, type Call, drivers, excessOf, isGivenBack, isReDispatched, type Ride, seconds } from './ride'

declare module '../orders/record' {
  interface OrderDetails {
    car: Ride
  }
}

const stages = {
  accepted: { code: 10, title: '已接单', intro: '司机正在赶来，请提前到上车点等候' },
  arrived: { code: 11, title: '司机已到达', intro: '请核对车牌后上车' },
  driving: { code: 12, title: '行程中', intro: '正在前往目的地，请系好安全带' },
}

/** A ride on points pays itself while they last; any other waits for the cashier, however long. */
function end(order: Order<'car'>, { isPoints, surcharge, cars }: Call, world: World) {
  const { booker, no, details, business, lines } = order
  if (surcharge) lines.push({ kind: 'fare', name: '停车及高速费', price: surcharge, count: 1 })
  if (surcharge && business) order.selfPaid = excessOf(cars[0], totalOf(order))
  moveTo(world, order, 'toPay', details.arrives)
  order.deadline = undefined
  const cover = isPoints ? pointsFor(world, booker, totalOf(order)) : undefined
  if (!cover || cover.yuan < totalOf(order)) return
  spendPoints(world, booker, { serialNo: no, productLine: 7, descriptions: `用车订单 ${no}`, points: cover.points })
  order.lines[0]!.points = cover.points
  order.earnedPoints = 0
  payOrder(world, order, payTypes.points)
}

function drive(order: Order<'car'>, call: Call, world: World) {
  const now = world.clock.now()
  const ride = order.details
  const givesUpAt = (call.approvedAt ?? order.createdAt).add(seconds.givingUp, 'second')
  if (order.state === 'approving' && order.approval && !now.isBefore(call.approvedAt)) {
    order.approval.state = 'approved'
    moveTo(world, order, 'holding', call.approvedAt)
  }
  const isAccepted = !!call.acceptsAt && !now.isBefore(call.acceptsAt) && !isGivenBack(ride, now)
  if (order.state === 'holding' && isAccepted) moveTo(world, order, 'confirmed', call.acceptsAt)
  if (order.state === 'confirmed' && isGivenBack(ride, now)) {
    ride.driver = undefined
    moveTo(world, order, 'holding', call.givenBackAt)
  }
  if (order.state === 'holding' && !call.acceptsAt && now.isAfter(givesUpAt)) {
    order.lines = []
    moveTo(world, order, 'failed', givesUpAt)
  }
  if (order.state === 'paid') moveTo(world, order, 'done')
  if (order.state !== 'confirmed') return
  ride.driver = drivers[isReDispatched(ride, now) ? 1 : 0]
  call.stage = now.isBefore(arrivalOf(ride)) ? 'accepted' : now.isBefore(ride.departs) ? 'arrived' : 'driving'
  if (!now.isBefore(ride.arrives)) end(order, call, world)
}

defineProduct('car', {
  type: 7,
  name: '用车',
  letter: 'C',
  legs: ({ details: { from, to, carType, departs, arrives, driver } }) =>
    [{ title: `${from}-${to}`, name: carType, priceName: driver?.plate ?? '', starts: departs, ends: arrives }],
  statuses: ({ details: { call, driver } }) => ({
    holding: { code: 1, title: '等待接单', intro: '正在呼叫司机接单' },
    toPay: { code: call?.isBrokenOff ? 45 : 30, intro: '请支付车费' },
    confirmed: stages[call?.stage ?? 'accepted'],
    done: { code: 31 },
    cancelled: { code: driver ? 43 : 42, intro: '您已取消用车' },
    failed: { code: 41, title: '无人接单', intro: '附近暂无司机接单，订单已自动取消' },
  }),
  moveOn: (order, world) => order.details.call ? drive(order, order.details.call, world) : confirmAfter(world, order, 0),
})
