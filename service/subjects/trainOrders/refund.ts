/*
 * Quotes and carries out the return of train tickets. Both requests pick the passengers through
 * `ticketsFor` and take their sums from `quote`, so the amount shown and the amount refunded
 * follow the same rules. Applying then marks the travellers, books the refund line, puts the seats
 * back on sale, and cancels the order when nobody is left on it.
 */
import { ApplyTrainOrderRefund, GetTrainRefundInfo } from '../../../src/common/endpoints/train/changeAndRefund'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { moveTo } from '../orders/life'
import { type OrderTraveller, sumOf, totalOf } from '../orders/record'
import { discountLines, refundLine, riseOf, termsRead, ticketLinesFor } from '../orders/tickets'
import {
  holderOf, ownReasonsOf, paidFareOf, releaseSeats, stillTravels, ticketedTrainOf, ticketsFor, type TrainOrder,
} from './tickets'

/** From so many hours before departure on, the railway keeps this share of the fare. */
const fees = [[8 * 24, 0], [48, 0.05], [24, 0.1], [0, 0.2], [-Infinity, 1]] as const

/**
 * The text repeats the shares in `fees`, so a change to one needs the same change in the other.
 */
const RefundTips = [
  '开车前8天（含）以上退票不收手续费；48小时以上收票价的5%；24至48小时收10%；不足24小时收20%。',
  '实际退款以铁路部门的结果为准，将在1至7个工作日内原路退回。',
].join('\n')

/** For each train by its own departure. The railway rounds to half a yuan. */
function feeOf(world: World, order: TrainOrder, traveller: OrderTraveller) {
  const { trains } = order.details
  // A connecting journey may have one ticket line for each train, or not. Where the counts differ,
  // what the traveller paid is split evenly among the trains.
  const [lines, paid] = [ticketLinesFor(order, [traveller]), paidFareOf(order, traveller)]
  return trains.reduce((sum, { departs }, index) => {
    const hoursLeft = departs.diff(world.clock.now(), 'hour', true)
    // The first row whose limit is reached wins, so the rows must stay in descending order;
    // -Infinity makes sure that one is found. With 30 hours left the share is 0.1, and a fare of
    // 73.5 gives 7.35, rounded to 7.5. A train that has already left costs its whole fare.
    const [, share] = fees.find(([hours]) => hoursLeft >= hours)!
    const fare = lines.length === trains.length ? lines[index]!.price : paid / trains.length
    return sum + Math.round(fare * share * 2) / 2
  }, riseOf(world, order))
}

function quote(world: World, order: TrainOrder, travellers: OrderTraveller[]) {
  const fares = ticketLinesFor(order, travellers)
  const fee = travellers.reduce((sum, traveller) => sum + feeOf(world, order, traveller), 0)
  const discounts = discountLines(order, travellers.length)
  // Fares of 200 with discounts of 10 and a fee of 20.5 give 169.5. The refund never exceeds the
  // order's total nor falls below 0, and is rounded to the cent.
  const amount = Math.min(sumOf(fares) - sumOf(discounts) - fee, totalOf(order))
  return { fares, fee, discounts, amount: Math.max(0, Math.round(amount * 100) / 100) }
}

answer(GetTrainRefundInfo, ({ SerialNo, PassengerId }, { world, member }) => {
  termsRead(world, SerialNo)
  const { order, travellers, refusal } = ticketsFor(world, member, SerialNo, [PassengerId], '退票')
  if (!order) return refuse(refusal)
  const { fares, fee, discounts, amount } = quote(world, order, travellers)
  // The page shows the first train that is still to leave, or the first of all if none is.
  const { trains } = order.details
  return okFields({
    RefundInfo: {
      IsMandatoryReason: Number(!!order.business),
      TrainInfo: ticketedTrainOf(trains.find(({ departs }) => departs.isAfter(world.clock.now())) ?? trains[0]),
      Passenger: holderOf(order, travellers[0]!),
      TrainRefundPriceDetail: {
        TotalPrice: amount,
        Detail: [
          { Title: '购票金额', Price: sumOf(fares), SubDetail: fares.map(({ name, price }) => ({ Title: name, Price: price })) },
          ...fee ? [{ Title: '退票手续费', Price: fee }] : [],
          ...discounts.map(({ name, price }) => ({ Title: name, Price: price })),
        ],
      },
      RefundReasonInfos: ownReasonsOf(order),
      RefundTips,
    },
  })
})

answer(ApplyTrainOrderRefund, ({ OrderSerialNo, PassengerIdList, RefundReason }, { world, member }) => {
  const { order, travellers, refusal } = ticketsFor(world, member, OrderSerialNo, PassengerIdList, '退票')
  if (!order) return refuse(refusal)
  if (order.business && !RefundReason) return refuse('请选择退票原因')

  // The sum is worked out before anything is marked or booked, because `quote` reads the same
  // order that the next steps change.
  const { amount } = quote(world, order, travellers)
  // Spreading the earlier reasons keeps those that the traveller has already given for something
  // else.
  for (const traveller of travellers) Object.assign(traveller, { isRefunded: true, reasons: { ...traveller.reasons, RefundReason } })
  order.lines.push(refundLine(travellers, amount))
  releaseSeats(world, order, travellers.length)
  // With one of three travellers refunded the order stays as it is. Those who have moved to a
  // changed order no longer count as travelling here.
  if (!order.travellers.some(stillTravels)) moveTo(world, order, 'cancelled')
  return okFields({ OrderSerialNo })
})
