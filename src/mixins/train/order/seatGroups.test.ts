import { expect, test } from 'vitest'
import { grabSeatOf, offerOf, seatGroupsOf } from './seatGroups'

const offer = (TrainNo: string, prices: Record<string, number>) => offerOf({
  TrainNo,
  trainSeatList: Object.entries(prices).map(([Name, MaxPrice]) => ({ Name, MaxPrice, Code: TrainNo, Seats: 0, IsGrabed: true })),
})

test('a berth is the lower one, and a standing ticket is got more easily', () => {
  expect(['无座', '软卧'].map(SeatName => grabSeatOf({ SeatName, MaxPrice: 88, SeatCode: '1' })))
    .toMatchObject([{ Price: 88, extra: '', tips: '成功率提高40%' }, { extra: '下铺', tips: '' }])
})

test.each([
  [
    'a name stands once, with the price and the code of its dearest train',
    [offer('G1', { 二等座: 553, 一等座: 933 }), offer('D3', { 二等座: 600 }), offer('1461', { 硬卧: 300, 无座: 150 })],
    [['二等座 600 D3', '一等座 933 G1'], ['硬卧 300 1461', '无座 150 1461']],
  ],
  [
    'a standing ticket of both kinds is a group of its own',
    [offer('D3', { 二等座: 400, 无座: 400 }), offer('K23', { 无座: 150 })],
    [['二等座 400 D3'], [], ['无座 400 D3']],
  ],
  [
    'fares that come as texts are compared as amounts',
    [offer('Z5', { 硬卧: '553.0' as never }), offer('K23', { 硬卧: '93.5' as never })],
    [[], ['硬卧 553.0 Z5']],
  ],
  ['an unknown kind of train offers nothing', [offer('Y7', { 硬座: 90 })], [[], []]],
])('%s', (_, offers, groups) => {
  expect(seatGroupsOf(offers).map(({ seats }) => seats.map(seat => `${seat.SeatName} ${seat.Price} ${seat.SeatCode}`))).toEqual(groups)
})
