import type { Dayjs } from 'dayjs'
import { fixing } from '../orders/fixing'
import { fixedOrders } from '../orders/orders'
import type { PriceLine } from '../orders/record'
import type { Airport, BookedFlight, FlightTrip } from './product'

const shanghai: Airport = { city: '上海', name: '虹桥机场', code: 'SHA', terminal: 'T2' }
const beijing: Airport = { city: '北京', name: '首都机场', code: 'PEK', terminal: 'T2' }
const shenzhen: Airport = { city: '深圳', name: '宝安机场', code: 'SZX', terminal: 'T3' }
const xian: Airport = { city: '西安', name: '咸阳机场', code: 'XIY', terminal: 'T3' }
const urumqi: Airport = { city: '乌鲁木齐', name: '天山机场', code: 'URC', terminal: 'T2' }
const day = 24 * 60

const flight = (flightNo: string, from: Airport, to: Airport, departs: Dayjs, minutes = 140): BookedFlight =>
  ({ flightNo, airline: '东方航空', from, to, departs, arrives: departs.add(minutes, 'minute'), cabin: '经济舱' })

function trip(way: FlightTrip['way'], fare: number, ...flights: FlightTrip['flights']) {
  const lines: PriceLine[] = [
    { kind: 'airFare', name: '成人票', price: fare, count: 1 },
    { kind: 'airFare', name: '机建燃油', price: 70, count: flights.length },
  ]
  return { product: 'flight' as const, details: { way, flights }, lines }
}

fixedOrders('flights', (fix, world) => {
  const { at, ago, by, level } = fixing(world)
  const issued = { ...by('traveller'), state: 'confirmed' as const }
  const lateFlight = () => trip('oneWay', 1110.5, flight('MU5129', shanghai, beijing, at(3, '22:00')))

  fix('F20260001', { ...issued, createdAt: ago(2), ...lateFlight() })
  fix('F20260002', {
    ...issued,
    createdAt: ago(day + 10),
    ...trip('roundTrip', 1960, flight('MU5331', shanghai, shenzhen, at(8, '08:30')), flight('MU5348', shenzhen, shanghai, at(9, '18:15'))),
  })
  fix('F20260003', {
    ...issued,
    createdAt: ago(day + 20),
    ...trip('connecting', 1680, flight('MU2152', shanghai, xian, at(16, '07:50')), flight('MU2393', xian, urumqi, at(16, '13:20'), 215)),
  })
  for (let index = 0; index < 12; index++) {
    const daysAgo = 12 + 8 * index
    const past = flight('MU5101', shanghai, index % 2 ? shenzhen : beijing, at(-daysAgo, '08:00'))
    fix(`F${20260101 + index}`, { ...issued, state: 'done', createdAt: ago((daysAgo + 3) * day), ...trip('oneWay',
      860 + 20 * index, past) })
  }

  fix('F20260201', { ...by('classic'), state: 'confirmed', createdAt: ago(2), ...lateFlight() })
  fix('F20260202', { ...by('sales'), state: 'expired', isNewFailure: true, createdAt: ago(200), ...lateFlight() })

  const overStandard = { reason: '会议时间所限', rules: [{ type: 1, name: '未预订前后2小时内的最低价航班', travellers: ['沈青'] }] }
  fix('F20260301', {
    ...by('owner', { overStandard }),
    createdAt: ago(15),
    levels: [level('approver')],
    ...trip('oneWay', 1490, flight('MU5105', shanghai, beijing, at(4, '10:00'))),
  })
})
