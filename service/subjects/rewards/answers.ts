import {
  getVeldraRewardEnterpriseByMonthApi,
  getVeldraRewardTotalApi,
  getVeldraRewardTotalByMonthApi,
  pageVeldraRewardRecordByMonthApi,
  type RewardMonth,
} from '../../../src/common/endpoints/enterprise/rewards'
import { answer, ok } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import type { Member } from '../members/members'
import { type RewardedBooking, type RewardedMonth, rewardsOf } from './rewards'

interface Caller {
  member: Member
  world: World
}

function monthOf({ year, month }: RewardMonth, { member, world: { clock } }: Caller): RewardedMonth {
  const age = clock.now().startOf('month').diff(`${year}-${String(month).padStart(2, '0')}-01`, 'month')
  return rewardsOf(member, clock)[age] ?? { bookings: [], enterprises: [] }
}

function totalOf(months: RewardedMonth[]) {
  const bookings = months.flatMap(({ bookings }) => bookings)
  const sum = (priceOf: (booking: RewardedBooking) => number) =>
    Math.round(bookings.reduce((total, booking) => total + priceOf(booking) * 100, 0)) / 100
  return {
    enterpriseNum: months.flatMap(({ enterprises }) => enterprises).length,
    consumeTotalPrice: sum(({ price }) => price),
    predictTotalReward: sum(({ rewardPrice }) => rewardPrice),
    actualTotalReward: sum(({ rewardPrice, isPaid }) => isPaid ? rewardPrice : 0),
  }
}

answer(getVeldraRewardTotalApi, (_, { member, world }) => ok(totalOf(rewardsOf(member, world.clock))))
answer(getVeldraRewardTotalByMonthApi, (month, caller) => ok(totalOf([monthOf(month, caller)])))

const pageOf = <Row>(rows: Row[], { pageIndex, pageSize }: { pageIndex: number, pageSize: number }) => ({
  total: rows.length,
  pages: Math.ceil(rows.length / pageSize),
  results: rows.slice((pageIndex - 1) * pageSize, pageIndex * pageSize),
})

answer(pageVeldraRewardRecordByMonthApi, (params, caller) => ok(pageOf(monthOf(params, caller).bookings, params)))
answer(getVeldraRewardEnterpriseByMonthApi, (params, caller) => ok(pageOf(monthOf(params, caller).enterprises, params)))
