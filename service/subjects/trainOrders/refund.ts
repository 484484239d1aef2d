import { ApplyTrainOrderRefund, GetTrainRefundInfo } from '../../../src/common/endpoints/train/changeAndRefund'
import { answer, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { moveTo } from '../orders/life'
import { sumOf, totalOf } from '../orders/record'
import { discountLines, refundLine, riseOf, termsRead } from '../orders/tickets'
import {
  fareLinesFor, holderOf, ownReasonsOf, paidFareOf, releaseSeats, stillTravels, ticketedTrainOf, ticketsFor, type TrainOrder,
} from './tickets'

/** From so many hours before departure on, the railway keeps this share of the fare. */
const fees = [[8 * 24, 0], [48, 0.05], [24, 0.1], [0, 0.2], [-Infinity, 1]] as const

const RefundTips = [
  '开车前8天（含）以上退票不收手续费；48小时以上收票价的5%；24至48小时收10%；不足24小时收20%。',
  '实际退款以铁路部门的结果为准，将在1至7个工作日内原路退回。',
].join('\n')

/** Of one passenger, for each train by its own departure. The railway rounds to half a yuan. */
function feeOf(world: World, order: TrainOrder) {
  const { trains } = order.details
  const [lines, paid] = [fareLinesFor(order, 1), paidFareOf(order)]
  return trains.reduce((sum, { departs }, index) => {
    const hoursLeft = departs.diff(world.clock.now(), 'hour', true)
    const [, share] = fees.find(([hours]) => hoursLeft >= hours)!
    const fare = lines.length === trains.length ? lines[index]!.price : paid / trains.length
    return sum + Math.round(fare * share * 2) / 2
  }, riseOf(world, order))
}

function quote(world: World, order: TrainOrder, count: number) {
  const fares = fareLinesFor(order, count)
  const fee = feeOf(world, order) * count
  const discounts = discountLines(order, count)
  const amount = Math.min(sumOf(fares) - sumOf(discounts) - fee, totalOf(order))
  return { fares, fee, discounts, amount: Math.max(0, Math.round(amount * 100) / 100) }
}

answer(GetTrainRefundInfo, ({ SerialNo, PassengerId }, { world, member }) => {
  termsRead(world, SerialNo)
  const { order, travellers, refusal } = ticketsFor(world, member, SerialNo, [PassengerId], '退票')
  if (!order) return refuse(refusal)
  const { fares, fee, discounts, amount } = quote(world, order, 1)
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

  const { amount } = quote(world, order, travellers.length)
  for (const traveller of travellers) Object.assign(traveller, { isRefunded: true, reasons: { ...traveller.reasons, RefundReason } })
  order.lines.push(refundLine(travellers, amount))
  releaseSeats(world, order, travellers.length)
  if (!order.travellers.some(stillTravels)) moveTo(world, order, 'cancelled')
  return okFields({ OrderSerialNo })
})
