import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import type { Ride } from './product'

const driver = { name: '王师傅', plate: '沪A·D2688', colour: '白色', brand: '荣威 Ei5', level: 4.9 }

function ride(price: number, departs: Dayjs, payMode: number) {
  const way = { from: '虹桥机场', to: '江畔花园酒店', departs, arrives: departs.add(42, 'minute') }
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
  fix('C20260301', { ...by('owner'), createdAt: ago(25), levels: [level('approver')], ...ride(128.6, at(-1, '21:30'), 0) })
})
