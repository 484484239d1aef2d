/*
 * Works out what a refund of chosen tickets would pay back, and carries it out. Both endpoints go
 * through the same quote, which yields either a refusal or the travellers, costs, fees and amount,
 * so the figure shown and the figure booked follow one calculation. Only the application then
 * marks the travellers, adds the refund line and cancels the order once nobody flies any more.
 */
import {
  airlineFee,
  ApplyFlightOrderRefund,
  GetRefundTicketCostInfo,
  type PassengerId,
  type RefundItem,
} from '../../../src/common/endpoints/flight/changeAndRefund'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { moveTo } from '../orders/life'
import { type OrderTraveller, type PriceLine, priceTypes, sumOf, totalOf } from '../orders/record'
import { discountLines, merged, refundLine, riseOf, termsRead, ticketLinesFor } from '../orders/tickets'
import { directionsOf } from './product'
import { isFree, needsReason, reasonTypeOf } from './reasons'
import { directionFareOf, fareOf } from './rules'
import { feeOf, helpPhone, stillFlies, ticketsFor } from './tickets'

function quote(world: World, member: Member, no: string, ids: PassengerId[], code: string) {
  const { order, travellers, refusal } = ticketsFor(world, member, no, ids, 'refund')
  const type = reasonTypeOf('refund', code)
  // A refusal from ticketsFor takes precedence; the text about the reason appears only when the
  // tickets were fine but the code matches no refund reason.
  if (!order || !type) return { refusal: refusal ?? '请选择退票原因类型' }
  const count = travellers.length
  const costs = ticketLinesFor(order, travellers)
  // Counts directions whose first flight has yet to leave, so a connecting trip counts as one and
  // is no longer left once its first leg has departed.
  const left = directionsOf(order.details).filter(([first]) => first!.departs.isAfter(world.clock.now())).length
  const feesFor = (traveller: OrderTraveller): PriceLine[] => {
    const fare = fareOf(order, traveller)
    // A round trip at 730 with the way back still ahead has 730 − 365 = 365 used, and the fee is
    // taken on the other 365. With no direction left nothing counts as used, and the whole fare is
    // the base.
    const used = left ? fare - directionFareOf(order, traveller) * left : 0
    // A free reason drops the rise along with the fee, but the used part is still deducted.
    const fee = isFree(order, type) ? 0 : feeOf(world, order, fare - used, 'refund') + riseOf(world, order)
    return [{ kind: 'refund', name: '已使用航段', price: used, count: 1 }, { kind: 'refund', name: '退票手续费', price: fee, count: 1 }]
  }
  // Lines with a price of zero are dropped after merging, so a free refund shows no empty fee.
  const fees = [...merged(travellers.flatMap(feesFor)).filter(({ price }) => price), ...discountLines(order, count)]
  // The amount can't exceed the order's present total, and below it is held at zero and rounded to
  // cents.
  const amount = Math.min(sumOf(costs) - sumOf(fees), totalOf(order))
  return { quoted: { order, travellers, type, costs, fees, amount: Math.max(0, Math.round(amount * 100) / 100) } }
}

const itemOf = ({ kind, name, price, count }: PriceLine): RefundItem =>
  ({ ItemDesc: name, UnitPrice: price, UnitNameDesc: '张', Quantity: count, CostType: kind === 'refund' ? airlineFee : priceTypes[kind] })

answer(GetRefundTicketCostInfo, ({ OrderSerialNo, PassengerIds, RefundReasonCode }, { world, member }) => {
  termsRead(world, OrderSerialNo)
  const { quoted, refusal } = quote(world, member, OrderSerialNo, PassengerIds, RefundReasonCode)
  if (!quoted) return refuse(refusal)
  const { costs, fees, amount } = quoted
  return okFields({
    AmountOfRefundable: amount,
    PurchaseCosts: { Summary: '购票金额', AllCostsAmount: sumOf(costs), CostsList: costs.map(itemOf) },
    ChargeFees: fees.length ? { Summary: '扣除费用', AllFeesAmount: sumOf(fees), FeesList: fees.map(itemOf) } : undefined,
  })
})

answer(ApplyFlightOrderRefund, ({ OrderSerialNo, PassengerList, RefundReasonCode, RefundReason, ProveFileUrl }, { world, member }) => {
  const { quoted, refusal } = quote(world, member, OrderSerialNo, PassengerList, RefundReasonCode)
  if (!quoted) return refuse(refusal)
  const { order, travellers, type, amount } = quoted
  // Connecting trips can be quoted but not applied for; the text carries the help phone after the
  // bar.
  if (order.details.way === 'connecting') return refuse(`中转机票须由客服办理退票|${helpPhone}`)
  if (type.IsNeedUploadProof && !ProveFileUrl) return refuse('请上传相关证明')
  if (needsReason(order, 'refund', type) && !RefundReason) return refuse('请选择退票原因')

  // Every refusal comes before this point, so a refused application leaves the travellers and
  // lines as they were.
  for (const traveller of travellers) {
    traveller.isRefunded = true
    traveller.reasons = { ...traveller.reasons, RefundReasonCodeDescribe: type.Description, RefundReason }
  }
  order.lines.push(refundLine(travellers, amount))
  // Must follow the loop, as it asks who still flies after the refunds are marked. A cancelled
  // order with a refunded traveller is then shown as 已退票.
  if (!order.travellers.some(stillFlies)) moveTo(world, order, 'cancelled')
  return ok()
})
