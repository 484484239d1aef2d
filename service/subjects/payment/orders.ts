/*
 * Makes orders payable at the cashier: finds the member's order for a key, describes it, and
 * records the payment in it when it is settled. An order with an open change is handed to
 * `changePayableOf`, so that the change is paid instead. It also sets up two fixed orders to pay.
 */
import { payTypes } from '../../../src/common/endpoints/payment/pay'
import { fixedStay } from '../hotelOrders/fixed'
import { fixing } from '../orders/fixing'
import { payOrder } from '../orders/life'
import { fixedOrders, ownOrder } from '../orders/orders'
import { legsOf, productOf } from '../orders/products'
import { companyShareOf, type Order, totalOf } from '../orders/record'
import { changePayableOf } from './changes'
import { acceptPayables } from './payables'

const overBudget = 'H20260018'
const paidOnTheWeb = 'H20260022'

fixedOrders('cashier', (fix, world) => {
  const { ago, by } = fixing(world)
  const his = { business: undefined, createdAt: ago(2), earnedPoints: 3 }
  fix('H20260021', { ...by('pointsSaver'), ...his, ...fixedStay(world, 321011, 5, 1, { price: 30 }) })
  fix(paidOnTheWeb, { ...by('finance'), ...his, ...fixedStay(world, 321011, 5, 1, { price: 99.9 }) })
})

/**
 * The payment is checked first because every state not named here ends in the cancelled text,
 * which would be wrong for a paid order that has moved on. Undefined means that it can be paid.
 */
function objectionTo({ state, payment }: Order) {
  if (payment) return '订单已支付，请勿重复支付'
  if (state === 'approving') return '订单审批通过后才能支付'
  if (state === 'holding') return '正在为您预订，请稍后支付'
  if (state !== 'toPay') return '订单已取消，无法支付'
}

acceptPayables('orders', ({ SerialNo = '', ProductType, AdditionalValueAddedProductType }, { world, member }) => {
  const order = ownOrder(world, member, SerialNo)
  // Undefined lets `payableWith` go on to the next finder.
  if (!order || productOf(order).type !== Number(ProductType) || AdditionalValueAddedProductType) return undefined
  // This has to come before the order's own payable, which would object that a paid order is paid
  // already.
  if (order.change) return changePayableOf(order)
  const [first, second] = legsOf(order).map(({ title, name }) => `${title} ${name}`)
  // Of a total of 500 with 200 self-paid, the member is asked for 200. Should the total be only
  // 150, `Math.min` asks for no more than that.
  const isShared = !!order.business && order.selfPaid > 0

  return {
    serialNo: order.no,
    productType: productOf(order).type,
    title: first!,
    returnTitle: second,
    amount: isShared ? Math.min(order.selfPaid, totalOf(order)) : totalOf(order),
    companyShare: isShared ? companyShareOf(order) : 0,
    deadline: order.deadline,
    isBusiness: !!order.business,
    takesOffers: !isShared,
    prefersWebPay: order.no === paidOnTheWeb,
    isInternational: order.isInternational,
    earnedPoints: order.earnedPoints,
    objection: objectionTo(order),
    settle({ type, reduction }, giveBack) {
      if (order.no === overBudget && type === payTypes.company) return '本月部门预算已用完，请选择其他支付方式'
      // Nothing below may run after a refusal, or an unpaid order would hold a refund callback or
      // a coupon line.
      const refusal = payOrder(world, order, type)
      if (refusal) return refusal
      order.giveBack.push(giveBack)
      // The negative line makes the order's total match what was really paid.
      if (reduction) order.lines.push({ kind: 'coupon', name: '支付立减', price: -reduction, count: 1 })
      if (type === payTypes.points) order.earnedPoints = 0
    },
  }
})
