import pages from 'virtual:pages'
import type { Settings } from './common/settings'
import { homes } from './routes'

export const importPage = (route: string) => pages[route]!()

const newest = (...paths: string[]) => paths.map(path => `pages/product3.0/${path}`)
const paying = ['pages/payment/pay/pay', 'pages/payment/paySuccess/paySuccess']

/** The main roads, page after page. */
const roads = [
  newest('hotel/index/index', 'hotel/list/list', 'hotel/detail/detail', 'hotel/writeOrder/writeOrder'),
  newest('integratedTraffic/index', 'flight/list', 'flight/detail', 'flight/writeOrder/writeOrder'),
  newest('integratedTraffic/index', 'train/list', 'train/detail/index', 'train/writeOrder/writeOrder'),
].flatMap(road => [...homes.map(home => [home, road[0]!]), [...road, ...paying]])
roads.push(['pages/hotel/index/index', 'pages/hotel/destination/destination'])
roads.push([...['list/list', 'detail/detail', 'writeOrder/writeOrder'].map(path => `pages/product2.0/hotel/${path}`), paying[0]!])

export const pagesAfter = (route: string) => roads.flatMap(road => road.filter((_, index) => road[index - 1] === route))

/** Approvals, costs and the claim for them, in either expense module. */
const newExpenses = ['approve/index/index', 'costList', 'CreateReimbursementBill'].map(path => `pages/expenseControl/${path}`)
const classicExpenses = ['pages/order3.0/approvalList', 'pages/bill/accountBook/index/index', 'pages/bill/CreateReimbursementBill']

/** Where a member goes from his home beside the main roads: the tab bar, and his expenses. */
export function pagesBehind(route: string, { IsUserNewExpense, isOpenBonusPoints }: Settings) {
  if (!homes.includes(route)) return []
  const account = isOpenBonusPoints || route.includes('veldra') ? 'pages/my2.0/index/integral' : 'pages/my/index/index'
  return ['pages/order3.0/triplist', account, ...IsUserNewExpense ? newExpenses : classicExpenses]
}
