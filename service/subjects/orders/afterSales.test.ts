import type { Dayjs } from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import { GetRefundTicketCostInfo, voluntary } from '../../../src/common/endpoints/flight/changeAndRefund'
import { CheckTrainStandard } from '../../../src/common/endpoints/train/booking'
import { ApplyTrainOrderRefund, GetTrainRefundInfo } from '../../../src/common/endpoints/train/changeAndRefund'
import { $request } from '../../../src/common/request'
import { startService } from '../../testing'
import type { BookedTrain } from '../trainOrders/product'
import { fixing } from './fixing'
import { createOrder, orderWithNo } from './orders'
import { type PriceLine, totalOf } from './record'

let service: ReturnType<typeof startService>
beforeEach(() => void (service = startService({ now: '2026-03-16 10:00' })))

const train = (departs: Dayjs): BookedTrain =>
  ({ trainNo: 'G2', from: '上海虹桥', to: '北京南', departs, arrives: departs.add(5, 'hour'), seatName: '二等座' })

/** A private order of 叶知秋 for two, paid and issued. */
function issuedTrains(lines: PriceLine[], ...hours: [number, ...number[]]) {
  const { world } = service
  service.signIn('pointsSaver')
  const { by, now } = fixing(world)
  const his = { ...by('pointsSaver'), business: undefined }
  const [first, ...others] = hours.map(ahead => train(now.add(ahead, 'hour')))
  const travellers = ['叶知秋', '张敏'].map(name => ({ name }))
  return createOrder(world, { ...his, travellers, product: 'train', state: 'confirmed', lines, details: { trains: [first!, ...others] } })
}

test('what points have paid comes back as points alone, and the services and fees are kept', async () => {
  const order = issuedTrains([
    { kind: 'fare', name: '成人票', price: 129, count: 2 },
    { kind: 'pack', name: '免登录购票服务费', price: 30, count: 2 },
    { kind: 'points', name: '积分抵扣', price: -128, count: 1, points: 1280 },
  ], 30)
  expect(totalOf(order)).toBe(190)
  for (const id of [1, 2]) {
    await $request({ apiName: ApplyTrainOrderRefund, params: { OrderSerialNo: order.no, PassengerIdList: [id], RefundReason: '' } })
  }
  expect([orderWithNo(service.world, order.no)!.state, totalOf(order)]).toEqual(['cancelled', 60 + 2 * 13])
})

test('each train of a connection has the fee of its own departure', async () => {
  const { no: SerialNo } = issuedTrains([100, 200].map((price, leg) => ({ kind: 'fare', name: `第${leg + 1}程`, price, count: 2 })), 46, 50)
  const { RefundInfo } = await $request({ apiName: GetTrainRefundInfo, params: { SerialNo, PassengerId: 1 } })
  expect(RefundInfo.TrainRefundPriceDetail?.TotalPrice).toBe(300 - 10 - 10)
})

test('"免费退改" costs nothing until two hours before departure', async () => {
  const { world } = service
  service.signIn('owner')
  const order = orderWithNo(world, 'F20260401', 'flight')!
  order.lines.push({ kind: 'pack', name: '免费退改', price: 60, count: 1 })
  const params = { OrderSerialNo: order.no, PassengerIds: [1], RefundReasonCode: String(voluntary.refund) }
  const feesOf = async () => (await $request({ apiName: GetRefundTicketCostInfo, params })).ChargeFees?.AllFeesAmount
  expect(await feesOf()).toBeUndefined()
  world.clock.set(order.details.flights[0].departs.subtract(1, 'hour'))
  expect(await feesOf()).toBeGreaterThan(0)
})

test('the missing leg of a trip is judged as it will be charged', async () => {
  service.signIn('owner')
  const seat = { SeatName: '一等座', TrainNo: 'G3', DepartDate: '2026-03-19', ArrCode: 'SHA' }
  const excess = async (way: object) => (await $request({ apiName: CheckTrainStandard, params: { ...seat, ...way } })).ExceedPrice
  const own = await excess({ DepCode: 'nanjing' })
  expect(own).toBeLessThan(100)
  expect(await excess({ DepCode: 'beijing', RepairOrderSerialNo: 'T20260406' })).toBe(own)
})

test('where the tickets of an order differ in price, each brings its own back', async () => {
  service.withTraits('order: tickets at two prices')
  service.signIn('owner')
  const sumFor = async (...PassengerIds: number[]) => {
    const params = { OrderSerialNo: 'F20260401', PassengerIds, RefundReasonCode: String(voluntary.refund) }
    return (await $request({ apiName: GetRefundTicketCostInfo, params })).AmountOfRefundable
  }
  const [cheap, dear] = [await sumFor(1), await sumFor(2)]
  expect(dear).toBeGreaterThan(cheap)
  expect(await sumFor(1, 2)).toBe(cheap + dear)
})
