import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import type { BookedTrain, TrainTrip } from './product'

const day = 24 * 60

const train = (trainNo: string, from: string, to: string, departs: Dayjs, minutes: number): BookedTrain =>
  ({ trainNo, from, to, departs, arrives: departs.add(minutes, 'minute'), seatName: '二等座', gate: '12A' })

function trip(price: number, trains: TrainTrip['trains'], own: Partial<TrainTrip> = {}) {
  const lines: PriceLine[] = [{ kind: 'fare', name: '成人票', price, count: 1 }]
  return { product: 'train' as const, details: { trains, ...own }, lines }
}

fixedOrders('trains', (fix, world) => {
  const { now, at, ago, by, level } = fixing(world)
  const his = by('traveller')
  const seated = { ...his, travellers: his.travellers.map(traveller => ({ ...traveller, seat: '05车,12A号', ticketNo: 'E123456789' })) }
  const toBeijing = (days: number) => train('G2', '上海虹桥', '北京南', at(days, '07:00'), 269)
  const toHangzhou = (days: number) => train('G7349', '上海虹桥', '杭州东', at(days, '08:26'), 59)

  fix('T20260001', { ...seated, state: 'done', createdAt: ago(11 * day), ...trip(553, [toBeijing(-9)]) })
  fix('T20260002', { ...by('sales'), state: 'failed', isNewFailure: true, createdAt: ago(90), ...trip(73, [toHangzhou(2)]) })
  fix('T20260003', {
    ...seated,
    state: 'confirmed',
    createdAt: ago(day + 30),
    ...trip(144, [toHangzhou(6), train('G7511', '杭州东', '宁波', at(6, '10:10'), 50)]),
  })
  fix('T20260004', { ...his, state: 'holding', createdAt: ago(120), ...trip(553, [toBeijing(13)], { isGrab: true }) })
  fix('T20260005', {
    ...seated,
    state: 'holding',
    createdAt: ago(8),
    deadline: now.add(20, 'minute'),
    ...trip(73, [toHangzhou(2)], { isSeatOffered: true }),
  })
  fix('T20260201', { ...by('classic'), state: 'done', createdAt: ago(11 * day), ...trip(553, [toBeijing(-9)]) })
  fix('T20260301', { ...by('privileged'), createdAt: ago(20), levels: [level('approver')], ...trip(553, [toBeijing(5)]) })
})
