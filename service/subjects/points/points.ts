import type { BonusPoints } from '../../../src/common/endpoints/orderForm/types'
import type { PointRecord } from '../../../src/common/endpoints/points/points'
import type { World } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { type PriceLine, sumOf } from '../orders/record'

/** Points that a member has earned or spent, with the product type that they belong to. */
export interface PointEntry extends PointRecord {
  productLine: number
  /** The order that they have paid for. */
  paidFor?: string
}

export const pending = 1
const inForce = 2
/** Points for one yuan. */
const scale = 10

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

/** At Beichen a ride has cost more points than there were. */
const beichen = 1006
const owedPoints = [
  { productLine: 7, descriptions: '因私用车抵扣', points: -150, isBusinessOrder: false, daysAgo: 3 },
  { productLine: 6, descriptions: '上海虹桥-南京南 二等座', points: 120, isBusinessOrder: true, daysAgo: 15 },
]

/** Newest first in each product line. */
export const pointsOf = memberPart(({ clock }, { enterprise }): PointEntry[] => {
  const entries = enterprise.index.EnterpriseId === beichen ? owedPoints : [...hotelPoints, ...otherPoints]
  return entries.map(({ daysAgo, ...entry }) => ({
    ...entry,
    timeType: daysAgo < 0 ? pending : inForce,
    timeTypeDesc: daysAgo < 0 ? '生效时间' : entry.points > 0 ? '到账时间' : '使用时间',
    time: clock.now().subtract(daysAgo, 'day').format('YYYY-MM-DD'),
  }))
})

export function summaryOf(entries: PointEntry[]) {
  const sum = (counts: (entry: PointEntry) => boolean) =>
    entries.filter(counts).reduce((total, { points }) => total + Math.round(points * 100), 0) / 100
  const isEarned = ({ points, timeType }: PointEntry) => points > 0 && timeType !== pending
  return {
    balancePoints: sum(({ timeType }) => timeType !== pending),
    personalTotalPoints: sum(entry => isEarned(entry) && !entry.isBusinessOrder),
    businessorderTotalPoints: sum(entry => isEarned(entry) && !!entry.isBusinessOrder),
    willEffectivePoint: sum(({ timeType }) => timeType === pending),
  }
}

export const hasPoints = ({ enterprise }: Member) => !!enterprise.points.IsOpenBonusPoints

/** For one yuan of an order. */
export const earnedPoints = 0.5
export const pointsRateOf = (member: Member) => hasPoints(member) ? earnedPoints : 0

/** What an order form is told; nothing where the enterprise has no points. */
export function bonusPointsOf(world: World, member: Member): Required<BonusPoints> | undefined {
  if (!hasPoints(member)) return undefined
  const { balancePoints, willEffectivePoint } = summaryOf(pointsOf(world, member))
  return { CanUsePoints: balancePoints, FrozenPoints: willEffectivePoint, PersonalUseScale: scale }
}

/** How much of an amount the member's points pay: all of it, or else whole yuan. */
export function pointsFor(world: World, member: Member, amount: number) {
  const balance = Math.max(0, bonusPointsOf(world, member)?.CanUsePoints ?? 0)
  const needed = Math.round(amount * 100) * scale / 100
  if (needed < balance) return { points: needed, yuan: amount }
  const yuan = Math.floor(balance / scale)
  return { points: yuan * scale, yuan }
}

/** Takes the member's points off a bill, and tells how many they are. */
export function deductPoints(world: World, member: Member, lines: PriceLine[]) {
  const { points, yuan } = pointsFor(world, member, sumOf(lines))
  if (points) lines.push({ kind: 'points', name: '积分抵扣', price: -yuan, count: 1, points })
  return points
}

type NewEntry = Pick<PointEntry, 'productLine' | 'descriptions' | 'points' | 'isBusinessOrder' | 'paidFor'>

export function addPoints(world: World, member: Member, entry: NewEntry) {
  if (!entry.points) return
  const timeTypeDesc = entry.points > 0 ? '到账时间' : '使用时间'
  pointsOf(world, member).unshift({ ...entry, timeType: inForce, timeTypeDesc, time: world.clock.now().format('YYYY-MM-DD') })
}

/** `points` as `pointsFor` gave them. */
export function spendPoints(world: World, member: Member, { serialNo, points, ...entry }: NewEntry & { serialNo: string }) {
  addPoints(world, member, { ...entry, points: -points, paidFor: serialNo })
}

/** As if they had never been spent: points that come back are not earned. */
export function refundPoints(world: World, member: Member, serialNo: string) {
  const entries = pointsOf(world, member)
  const index = entries.findIndex(({ paidFor }) => paidFor === serialNo)
  if (index >= 0) entries.splice(index, 1)
}
