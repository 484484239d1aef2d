import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import { drivers, type Ride } from './ride'

const [driver] = drivers
const shanghai = { cityName: '上海', cityId: '321' }
const start = { ...shanghai, name: '虹桥机场', address: '长宁区虹桥路2550号', longitude: 121.336, latitude: 31.198 }
const end = { ...shanghai, name: '江畔花园酒店', address: '浦东新区滨江大道1188号', longitude: 121.5003, latitude: 31.2397 }

function ride(price: number, departs: Dayjs, payMode: number) {
  const way = { from: start.name, to: end.name, start, end, departs, arrives: departs.add(42, 'minute') }
  const details: Ride = { ...way, carType: '快车', supplyType: 2, payMode, driver }
  const lines: PriceLine[] = [{ kind: 'fare', name: '车费', price, count: 1 }]
  return { product: 'car' as const, details, lines }
}

fixedOrders('rides', (fix, world) => {
  const { at, ago, by, level } = fixing(world)
  // A ride is paid afterwards, so its bill never runs out.
  const unpaid = () => ({ business: undefined, createdAt: at(-1, '18:10'), deadline: undefined, ...ride(46.35, at(-1, '18:20'), 1) })

  fix('C20260001', { ...by('traveller'), ...unpaid() })
  fix('C20260201', { ...by('classic'), ...unpaid() })
  fix('C20260281', { ...by('rider'), ...unpaid() })
  fix('C20260301', { ...by('owner'), createdAt: ago(25), levels: [level('approver')], ...ride(128.6, at(-1, '21:30'), 0) })
})
