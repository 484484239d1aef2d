/*
 * Describes the change of an order as something the cashier can take money for, and applies it
 * once it is settled.
 */
import { applyChange } from '../orders/changes'
import { productOf } from '../orders/products'
import { type Order, sumOf } from '../orders/record'
import type { Payable } from './payables'

/** A change is paid under the number of its order. */
export function changePayableOf(order: Order): Payable | undefined {
  if (!order.change) return undefined
  // With 80 self-paid out of lines worth 300, the member is asked for 80 and the enterprise adds
  // 220. With nothing self-paid he is asked for all 300, and the share is 0.
  const { summary, lines, selfPaid, deadline, state } = order.change
  return {
    serialNo: order.no,
    productType: productOf(order).type,
    title: `改签至${summary}`,
    amount: selfPaid || sumOf(lines),
    companyShare: selfPaid && Math.round((sumOf(lines) - selfPaid) * 100) / 100,
    deadline,
    isBusiness: !!order.business && !selfPaid,
    isInternational: order.isInternational,
    isChange: true,
    objection: state === 'approving' ? '改签审批通过后才能支付' : undefined,
    // What `applyChange` returns is kept because the receipt finds the changed order by it.
    settle(_, giveBack) {
      order.giveBack.push(giveBack)
      order.paidChangeNo = applyChange(order)
      return undefined
    },
  }
}
