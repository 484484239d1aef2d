/*
 * Works out a member's cashback from paid orders and from a fixed list of earlier entries. Nothing
 * is booked: each request gathers the rewards anew and compares their dates with the world's
 * clock. Those in force make up the totals, while the record page also shows the pending ones.
 */
import type { Dayjs } from 'dayjs'
import { getCashbackBalanceApi, getCashbackMemberInfoApi, pageCashbackRecordApi } from '../../../src/common/endpoints/payment/cashback'
import { answer, ok } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { bonusShare } from '../hotels/search'
import { type Member, memberPart } from '../members/members'
import { isOrderOf, ordersOf } from '../orders/orders'
import { endOf, productOf } from '../orders/products'
import { hasFailed } from '../orders/record'
import { ledgerPage } from '../points/ledger'

/**
 * One entry of the account, in yuan. A negative amount is cashback that was spent.
 */
interface Reward {
  productType: number
  productInfo: string
  amount: number
  validFrom: Dayjs
}

const lanshan = 1005

/** From before the orders that the world starts with. Lanshan's fill two pages. */
const earlierRewardsOf = memberPart(({ clock }, { enterprise }): Reward[] => {
  // A negative number of days lies ahead: daysAgo(-3) is in three days, so that entry starts out
  // as pending.
  const daysAgo = (days: number) => clock.now().subtract(days, 'day')
  if (enterprise.index.EnterpriseId !== lanshan) return []
  return [
    { productType: 5, productInfo: '上海-深圳 经济舱', amount: 86, validFrom: daysAgo(-3) },
    { productType: 7, productInfo: '因私用车抵扣', amount: -42.5, validFrom: daysAgo(5) },
    ...Array.from({ length: 14 }, (_, index) =>
      ({ productType: 1, productInfo: `云栖精选酒店 ${index % 3 + 1}晚`, amount: 48 * (index % 3 + 1), validFrom: daysAgo(8 + 7 * index) })),
  ]
})

/** An order's reward comes into force when its trip is over. */
function rewardsOf(world: World, member: Member) {
  // Orders without cashback, unpaid ones and failed ones earn nothing.
  const ofOrders = ordersOf(world).filter(isOrderOf(member)).filter(order => order.cashBack && order.payment && !hasFailed(order))
    .map((order): Reward => {
      const { type, name } = productOf(order)
      return { productType: type, productInfo: `${name}订单 ${order.no}`, amount: order.cashBack, validFrom: endOf(order) }
    })
  // Pending is decided at every call, so a reward comes into force merely because the clock moves
  // on. At the very moment of validFrom it already counts.
  return [...ofOrders, ...earlierRewardsOf(world, member)]
    .map(reward => ({ ...reward, isPending: reward.validFrom.isAfter(world.clock.now()) }))
}

/**
 * The balance includes what was spent, the other two totals only what was earned. Lanshan's
 * earlier entries alone give 5 * 48 + 5 * 96 + 4 * 144 = 1296 earned and, less 42.5, a balance of
 * 1253.5, as long as the 86 is pending.
 */
function totalsOf(world: World, member: Member) {
  // Sums whole fen, because adding decimal fractions of a yuan would gather rounding errors.
  const inForce = rewardsOf(world, member).filter(({ isPending }) => !isPending).map(({ amount }) => Math.round(amount * 100))
  const sum = (fen: number[]) => fen.reduce((total, one) => total + one, 0)
  const earned = sum(inForce.filter(fen => fen > 0))
  return { cashbackBalance: sum(inForce) / 100, totalCashbackAmount: earned / 100, totalSavedAmount: earned * bonusShare / 100 }
}

answer(getCashbackBalanceApi, (_, { world, member }) => ok(totalsOf(world, member).cashbackBalance))
answer(getCashbackMemberInfoApi, (_, { world, member }) => ok(totalsOf(world, member)))

// Takes validFrom and isPending out of each entry and hands them to the ledger beside it. Spending
// has no date of validity, so its validTime is empty, though its day still goes to the ledger.
answer(pageCashbackRecordApi, (params, { world, member }) => ok(ledgerPage(
  rewardsOf(world, member).map(({ validFrom, isPending, ...entry }) => {
    const day = validFrom.format('YYYY-MM-DD')
    const isSpent = entry.amount < 0
    return { entry: { ...entry, validTime: isSpent ? '' : day }, day, isPending, isSpent }
  }),
  params,
)))
