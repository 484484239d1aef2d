import {
  pageBonuspointsByProductLineApi,
  pageBonuspointsDetailApi,
  queryBonuspointsSummaryApi,
} from '../../../src/common/endpoints/points/points'
import { answer, ok } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { whenOrderMoves } from '../orders/life'
import { ordersOf } from '../orders/orders'
import { productOf } from '../orders/products'
import { ledgerPage } from './ledger'
import { addPoints, hasPoints, pending, pointsOf, summaryOf } from './points'

whenOrderMoves('points', (order, world) => {
  const { state, booker, earnedPoints: points, business, no } = order
  if (state !== 'done' || !hasPoints(booker)) return
  const { type, name } = productOf(order)
  addPoints(world, booker, { productLine: type, descriptions: `${name}订单 ${no}`, points, isBusinessOrder: !!business })
})

/** Orders that have ended since the last look have brought or returned their points. */
function currentPoints(world: World, member: Member) {
  ordersOf(world)
  return pointsOf(world, member)
}

answer(queryBonuspointsSummaryApi, (_, { world, member }) => ok(summaryOf(currentPoints(world, member))))

answer(pageBonuspointsDetailApi, (params, { world, member }) => ok(ledgerPage(
  currentPoints(world, member).map(({ productLine, descriptions, timeType, timeTypeDesc, time = '', points }) => ({
    entry: { productType: productLine, descriptions, timeTypeDesc, expireTime: time, points },
    day: time,
    isPending: timeType === pending,
    isSpent: points < 0,
  })),
  params,
)))

answer(pageBonuspointsByProductLineApi, ({ currentIndex, pageSize, productLine }, { world, member }) => {
  const entries = currentPoints(world, member).filter(entry => entry.productLine === productLine)
  return ok({ list: entries.slice((currentIndex - 1) * pageSize, currentIndex * pageSize), pages: Math.ceil(entries.length / pageSize) })
})
