import type { PointRecord } from '../../src/common/endpoints/member'
import type { Clock } from './clock'

/** Points that a member has earned or spent, with the product type that they belong to. */
export interface PointEntry extends PointRecord {
  productLine: number
}

const pending = 1

const stays = ['江畔花园酒店', '云栖精选酒店', '长宁国际公寓', '虹桥枢纽商务酒店']
/** Enough for three pages; the newest is not in force yet. */
const hotelPoints = Array.from({ length: 23 }, (_, index) => ({
  productLine: 1,
  descriptions: `${stays[index % stays.length]} ${index % 3 + 1}晚`,
  points: 30,
  isBusinessOrder: index % 3 < 2,
  daysAgo: index ? 6 * index : -2,
}))

const otherPoints = [
  { productLine: 5, descriptions: '上海-北京 经济舱', points: 300, isBusinessOrder: true, daysAgo: 9 },
  { productLine: 5, descriptions: '北京-上海 经济舱', points: 300, isBusinessOrder: true, daysAgo: 11 },
  { productLine: 6, descriptions: '上海虹桥-杭州东 二等座', points: 120, isBusinessOrder: true, daysAgo: 20 },
  { productLine: 7, descriptions: '因私用车抵扣', points: -60, isBusinessOrder: false, daysAgo: 4 },
  { productLine: 10, descriptions: '因私外卖抵扣', points: -40, isBusinessOrder: false, daysAgo: 2 },
]

/** Newest first in each product line. */
export function createPoints(clock: Clock): PointEntry[] {
  return [...hotelPoints, ...otherPoints].map(({ daysAgo, ...entry }) => ({
    ...entry,
    timeType: daysAgo < 0 ? pending : 2,
    timeTypeDesc: daysAgo < 0 ? '生效时间' : entry.points > 0 ? '到账时间' : '使用时间',
    time: clock.now().subtract(daysAgo, 'day').format('YYYY-MM-DD'),
  }))
}

export function summaryOf(entries: PointEntry[]) {
  const sum = (counts: (entry: PointEntry) => boolean) => entries.filter(counts).reduce((total, { points }) => total + points, 0)
  const isEarned = ({ points, timeType }: PointEntry) => points > 0 && timeType !== pending
  return {
    balancePoints: sum(({ timeType }) => timeType !== pending),
    personalTotalPoints: sum(entry => isEarned(entry) && !entry.isBusinessOrder),
    businessorderTotalPoints: sum(entry => isEarned(entry) && !!entry.isBusinessOrder),
    willEffectivePoint: sum(({ timeType }) => timeType === pending),
  }
}
