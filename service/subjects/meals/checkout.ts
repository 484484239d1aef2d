import { confirmOverSelfPay, mealUses, waimaiValidateStandard, WaimaiAddOverReason } from '../../../src/common/endpoints/meals/takeout'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { cancelOrder } from '../orders/life'
import { createOrder, noSuchOrder, ownOrder } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import { highestPrice, isUnfinished, limits, restaurant, type SavedMeal, savedMealsOf } from './meals'

function approversOf(world: World, { member }: SavedMeal) {
  const flow = approvalLevelsFor(world, member, {})
  return 'refusal' in flow ? [] : flow.levels
}

answer(waimaiValidateStandard, ({ encodeVal }, { world, member }) => {
  const meal = savedMealsOf(world).get(encodeVal)
  if (meal?.member !== member || !meal.basket || (!meal.order && !isUnfinished(world, meal))) {
    return { ...refuse('订单已失效，请重新点单'), data: { isBackWaiMaiHomePage: true } }
  }
  if (!isUnfinished(world, meal)) return ok({ isCanPay: false, orderSerialNo: meal.order?.no })

  const { business, useType = 0, basket: { dish, address } } = meal
  if (business && dish.price > highestPrice) {
    return ok({ isCanPay: true, isBookable: false, isOver: true, bookMsg: '无法预订', bookOverMsg: `贵司规定单笔外卖不得超过${highestPrice}元` })
  }

  const limit = business && world.has('meal: limit nearly used up', member.MemberId) ? 0.5 : limits[useType] ?? Infinity
  const excess = Math.max(0, dish.price - limit)
  // The excess of any other purpose is the member's own.
  const levels = excess && useType === mealUses.other ? approversOf(world, meal) : []
  const content = {
    lines: [{ kind: 'fare', name: '餐费', price: dish.price, count: 1 }] satisfies PriceLine[],
    details: { restaurant, content: dish.name, address: address.name, arrives: world.clock.now().add(45, 'minute') },
    selfPaid: levels.length ? 0 : excess,
  }
  const contact = { name: member.person.name, phone: meal.phone }
  if (meal.order && levels.length) cancelOrder(world, meal.order)
  meal.order = meal.order && !levels.length
    ? Object.assign(meal.order, content)
    : createOrder(world, { product: 'takeout', booker: member, business, contact, levels, ...content })

  return ok({
    isCanPay: !levels.length,
    isBookable: true,
    isOver: excess > 0,
    isSelfPay: content.selfPaid > 0,
    ...excess && { bookMsg: '超出用餐标准', bookOverMsg: `单次限额${limit}元，超出的${excess}元需由个人支付` },
    orderSerialNo: meal.order.no,
    journeyChanged: useType === mealUses.trip && address.isAway,
  })
})

answer(confirmOverSelfPay, ({ orderSerialNo, isSelfPaid }, { world, member }) => {
  const order = ownOrder(world, member, orderSerialNo, 'takeout')
  if (order?.state !== 'toPay') return refuse(noSuchOrder)
  return isSelfPaid === order.selfPaid > 0 ? ok() : refuse('超出标准的部分需由个人支付')
})

answer(WaimaiAddOverReason, ({ orderSerialNo, journeyChangeReason }, { world, member }) => {
  const order = ownOrder(world, member, orderSerialNo, 'takeout')
  if (!order?.business) return refuse(noSuchOrder)
  if (!journeyChangeReason) return refuse('请填写行程变更原因')
  order.business.overStandard = { reason: journeyChangeReason, rules: [] }
  return ok()
})
