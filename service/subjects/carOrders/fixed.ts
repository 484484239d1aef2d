import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import { type Call, drivers, type Ride } from './ride'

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
  const { now, at, ago, by, level } = fixing(world)
  // A ride is paid afterwards, so its bill never runs out.
  const unpaid = () => ({ business: undefined, createdAt: at(-1, '18:10'), deadline: undefined, ...ride(46.35, at(-1, '18:20'), 1) })

  fix('C20260001', { ...by('traveller'), ...unpaid() })
  fix('C20260201', { ...by('classic'), ...unpaid() })
  fix('C20260281', { ...by('rider'), ...unpaid() })
  // Who comes back to the car page finds these above his form.
  for (const [index, name] of (['traveller', 'applicant', 'pointsSaver'] as const).entries()) {
    if (!world.has('ride: three at once', name)) continue
    fix(`C2026041${index}`, { ...by(name), ...unpaid() })
    for (const day of [1, 2]) {
      const { details, lines } = ride(52.4, at(day, '09:30'), 0)
      const car = { supplier: '青禾出行', carType: '经济型', price: 52.4, isFixed: true }
      const call: Call = { cars: [car], isReserved: true, acceptsAt: now, stage: 'accepted' }
      fix(`C202604${day + 1}${index}`, { ...by(name), product: 'car', state: 'confirmed', lines, details: { ...details, call } })
    }
  }
  fix('C20260301', { ...by('owner'), createdAt: ago(25), levels: [level('approver')], ...ride(128.6, at(-1, '21:30'), 0) })
})
