import pages from 'virtual:pages'
import { homes } from './routes'

export const importPage = (route: string) => pages[route]?.() ?? import('./UnbuiltPage.vue')

const newest = (...paths: string[]) => paths.map(path => `pages/product3.0/${path}`)
const paying = ['pages/payment/pay/pay', 'pages/payment/paySuccess/paySuccess']

/** The main roads, page after page. */
const roads = [
  newest('hotel/index/index', 'hotel/list/list', 'hotel/detail/detail', 'hotel/writeOrder/writeOrder'),
  newest('integratedTraffic/index', 'flight/list', 'flight/detail', 'flight/writeOrder/writeOrder'),
  newest('integratedTraffic/index', 'train/list', 'train/detail/index', 'train/writeOrder/writeOrder'),
].flatMap(road => [...homes.map(home => [home, road[0]!]), [...road, ...paying]])

export const pagesAfter = (route: string) => roads.flatMap(road => road.filter((_, index) => road[index - 1] === route))
