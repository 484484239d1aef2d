import pages from 'virtual:pages'
// Seldom needed: when an answer is missing it has to be there.
import './common/members/asking'
import type { Settings } from './common/settings'
import './kit/frame/mouse'
import type { Route } from './kit/page'
import { homes } from './routes'

export const importPage = (route: Route) => pages[route]!()

/** Each begins on every home. */
const mainRoads: Route[][] = [
  [
    'pages/product3.0/hotel/index/index', 'pages/product3.0/hotel/list/list',
    'pages/product3.0/hotel/detail/detail', 'pages/product3.0/hotel/writeOrder/writeOrder',
  ],
  [
    'pages/product3.0/integratedTraffic/index', 'pages/product3.0/flight/list',
    'pages/product3.0/flight/detail', 'pages/product3.0/flight/writeOrder/writeOrder',
  ],
  [
    'pages/product3.0/integratedTraffic/index', 'pages/product3.0/train/list',
    'pages/product3.0/train/detail/index', 'pages/product3.0/train/writeOrder/writeOrder',
  ],
]

/** Page after page. */
const roads: Route[][] = [
  ...mainRoads.flatMap(road => [
    ...homes.map(home => [home, road[0]!]),
    [...road, 'pages/payment/pay/pay', 'pages/payment/paySuccess/paySuccess'] satisfies Route[],
  ]),
  ['pages/hotel/index/index', 'pages/hotel/destination/destination'],
  [
    'pages/product2.0/hotel/list/list', 'pages/product2.0/hotel/detail/detail',
    'pages/product2.0/hotel/writeOrder/writeOrder', 'pages/payment/pay/pay',
  ],
]

export const pagesAfter = (route: Route) => roads.flatMap(road => road.filter((_, index) => road[index - 1] === route))

/** Approvals, costs and the claim for them, in either expense module. */
const newExpenses: Route[] = [
  'pages/expenseControl/approve/index/index', 'pages/expenseControl/costList', 'pages/expenseControl/CreateReimbursementBill',
]
const classicExpenses: Route[] = [
  'pages/order3.0/approvalList', 'pages/bill/accountBook/index/index', 'pages/bill/CreateReimbursementBill',
]

/** Where a member goes from his home beside the main roads: the tab bar, and his expenses. */
export function pagesBehind(route: Route, { IsUserNewExpense, isOpenBonusPoints }: Settings): Route[] {
  if (!homes.includes(route)) return []
  const account = isOpenBonusPoints || route.includes('veldra') ? 'pages/my2.0/index/integral' : 'pages/my/index/index'
  return ['pages/order3.0/triplist', account, ...IsUserNewExpense ? newExpenses : classicExpenses]
}
