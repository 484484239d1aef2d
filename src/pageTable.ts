import pages from 'virtual:pages'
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
