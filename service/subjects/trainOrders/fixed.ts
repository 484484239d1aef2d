import type { Dayjs } from 'dayjs'
import { grabTicketSpeedIds } from '../../../src/common/endpoints/train/tickets'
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
  const toBeijing = (days: number) => train('G2', '上海虹桥', '北京南', at(days, '07:00'), 318)
  const toHangzhou = (days: number) => train('G203', '上海虹桥', '杭州东', at(days, '07:35'), 50)

  fix('T20260001', { ...seated, state: 'done', createdAt: ago(11 * day), ...trip(553, [toBeijing(-9)]) })
  fix('T20260002', { ...by('sales'), state: 'failed', isNewFailure: true, createdAt: ago(90), ...trip(73, [toHangzhou(2)]) })
  fix('T20260003', {
    ...seated,
    state: 'confirmed',
    createdAt: ago(day + 30),
    ...trip(144, [toHangzhou(6), train('G407', '杭州东', '宁波', at(6, '09:44'), 54)]),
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
  const days = [13, 14].map(days => at(days, '07:00').format('YYYY-MM-DD'))
  fix('T20260302', {
    ...by('privileged'),
    createdAt: ago(75),
    levels: [level('director')],
    ...trip(553, [toBeijing(13)], { isGrab: true, alternatives: { days, trainNos: ['G2', 'G4'], seatNames: ['二等座', '一等座'] } }),
  })
})

fixedOrders('trains after the sale', (fix, world) => {
  const { now, at, ago, by } = fixing(world)
  const his = { ...by('owner'), createdAt: ago(4 * day) }
  const [self] = his.travellers.map(traveller => ({ ...traveller, seat: '05车,12A号', ticketNo: 'E204000401' }))
  const issued = { ...his, travellers: [self!], state: 'confirmed' as const }
  const holding = { ...his, state: 'holding' as const }
  const toNanjing = (departs: Dayjs) => train('G1', '北京南', '南京南', departs, 231)
  const inThreeDays = toNanjing(at(3, '07:00'))
  const onward = (departs: Dayjs) => train('G3', '南京南', '上海虹桥', departs, 88)
  const hasMissedConnection = world.has('train: the first train of a connection has left', 'T20260401')
  const twoTrains = [toNanjing(ago(5 * 60)), onward(now.add(2, 'hour'))] as [BookedTrain, BookedTrain]
  const toBeijing = train('G8', '上海虹桥', '北京南', at(12, '08:45'), 351)

  fix('T20260401', {
    ...issued,
    business: by('owner', { department: '市场部' }).business,
    travellers: [self!, { name: '张敏', identityName: '身份证', identityNo: '310104********2046', seat: '05车,12B号' }],
    ...trip(416, hasMissedConnection ? twoTrains : [inThreeDays]),
    lines: [
      { kind: 'fare', name: '成人票', price: 416, count: 2 },
      ...hasMissedConnection ? [{ kind: 'fare' as const, name: '成人票(第2程)', price: 157, count: 2 }] : [],
      { kind: 'insurance', name: '铁路意外险', price: 20, count: 2 },
    ],
  })
  fix('T20260402', { ...holding, ...trip(416, [inThreeDays], { holdsWhenOpened: 30 }) })
  fix('T20260403', {
    ...holding,
    payment: { type: 97, at: his.createdAt },
    ...trip(572, [toBeijing], {
      isGrab: true,
      grabPackageId: grabTicketSpeedIds.FAST,
      alternatives: { days: [12, 13].map(days => at(days, '08:45').format('YYYY-MM-DD')), trainNos: ['G8', 'G12'], seatNames: ['二等座'] },
    }),
  })
  fix('T20260404', { ...issued, business: undefined, ...trip(416, [toNanjing(now.add(20, 'minute'))]) })
  fix('T20260405', { ...issued, ...trip(416, [toNanjing(ago(10))]) })
  fix('T20260406', { ...issued, ...trip(416, [inThreeDays], { otherTrip: 'T20260407' }) })
  fix('T20260407', { ...his, state: 'failed', ...trip(157, [onward(at(3, '11:38'))], { otherTrip: 'T20260406' }) })
  for (const [index, railDemand] of (['code', 'codeAndPhone', 'signIn'] as const).entries()) {
    fix(`T2026041${index}`, { ...holding, ...trip(416, [inThreeDays], { railDemand, ticketModel: 1 }) })
  }
})
