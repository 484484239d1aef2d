import { expect, test } from 'vitest'
import type { CostGroup } from '@/common/endpoints/orders/costs'
import { expenseSections } from '@/components/orders/v2/expenseSections'
import { type FeeDetail, initFlightFee, initHotelFeeDetail, initTrainFeeDetail, parsePriceDetailList } from './feeDetail'
import { setTrainItem } from './passengers'

const read = (detail: FeeDetail) => expenseSections(detail).flatMap(({ head, rows }) => [head, ...rows])
  .map(({ title, amount }) => `${title} ${amount}`.trim())

test.each([[12.5, ['含Norvant服务费 ￥12.5']], ['0', []]])('a hotel order with a service fee of %s', (ServicePrice, serviceLine) => {
  const group = (OrderPriceType: number, Name: string, Price: string[], more = {}) =>
    ({ OrderPriceType, Name, OrderPriceTypeName: '房费', Price: ['￥', '600'], ServicePrice, List: [{ Name, Price, ...more }] })
  const detail = initHotelFeeDetail({
    TotalPrice: ['1', '2', '568'],
    PriceTypeList: [
      group(400, '立减券', ['￥', '-30']),
      group(400, '第二张券', ['￥', '-5']),
      group(500, '积分抵扣', ['', '-2'], { PointsUse: 20 }),
      group(100, '大床房', [], { RoomAmount: 2, RoomNight: 3, RoomPrice: 100 }),
    ],
  })
  expect(detail.total).toBe('568')
  expect(read(detail)).toEqual(['房费 共 ￥600', '大床房 3晚 × 2间 × ￥100', ...serviceLine, '积分', '积分抵扣 20分(-￥2)', '优惠', '立减券 -￥30'])
})

test('a train\'s groups show their sums, a flight\'s do not; each knows only its own fare', () => {
  const group = (OrderPriceType: number, Title: string): CostGroup =>
    ({ OrderPriceType, Title, TotalPrice: '20', ProductCostDetailList: [{ Name: '每人', Price: '10', Nums: 2 }] })
  const costs = { TotalPrice: '40', ProductCostList: [group(120, '车票'), group(130, '机票'), group(301, '礼包'), group(350, '退票')] }
  const row = '每人 2 × ￥10'
  expect(read(initTrainFeeDetail(costs))).toEqual(['车票 共 ￥20', row, '礼包 共 ￥20', row])
  expect(read(initFlightFee(costs))).toEqual(['机票 共 ￥20', row, '礼包', row, '退票', row])
  expect(read(initFlightFee())).toEqual([])
})

test('an international stay\'s amounts lose their sign or get the wide one', () => {
  const rooms = { Type: 20, Name: '房费', Value: '¥888', SubList: [{ Name: '2晚', Value: '¥888' }] }
  expect(read(parsePriceDetailList([rooms]))).toEqual(['房费 共 ￥888', '2晚 ￥888'])
  expect(read(parsePriceDetailList([{ ...rooms, SubList: [] }]))).toEqual(['房费 共 ￥888'])
  const atHotel = (Value: string) => read(parsePriceDetailList([rooms, { Type: 80, Name: '到店另付', Value }])).slice(2)
  expect([atHotel('¥86.00'), atHotel('¥0.00')]).toEqual([['到店另付 共 ￥86.00', '到店另付 ￥86.00'], []])
  expect([parsePriceDetailList([rooms]).total, parsePriceDetailList([{ Type: 10, Value: '¥9' }]).total]).toEqual([0, '9'])
})

test('each train gets its times; passengers and reasons are the last one\'s', () => {
  const TrainInfo = { DepartTime: '2020-03-16 22:10:00', ArriveTime: '2020-03-17 06:05:00' }
  const { trainList, passengers, changeReasons } = setTrainItem([
    { TrainInfo, PassengerList: [{ Name: '甲', ChangeReason: '改期' }] },
    { TrainInfo, PassengerList: [{ Name: '乙' }, { Name: '丙', RefundReason: '取消' }] },
  ])
  expect(trainList[0]!.TrainInfo).toMatchObject({ leaveTime: '22:10', arriveDate: '03月17日', arriveWeek: '周二' })
  expect(passengers).toHaveLength(2)
  expect(changeReasons).toMatchObject([{ Name: '丙', RefundReason: '取消', ChangeReason: '' }])
})
