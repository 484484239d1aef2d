import type { Dayjs } from 'dayjs'
import type { World } from '../../machinery/world'
import type { BookedFlight } from '../flightOrders/product'
import { fixedStay } from '../hotelOrders/fixed'
import { fixing } from '../orders/fixing'
import { fixedOrders, type OrderDraft } from '../orders/orders'
import { productOf } from '../orders/products'
import type { PriceLine } from '../orders/record'

const shanghai = { city: '上海', name: '虹桥机场', code: 'SHA', terminal: 'T2' }
const beijing = { city: '北京', name: '首都机场', code: 'PEK', terminal: 'T2' }

const fare = (price: number, kind: PriceLine['kind'] = 'fare'): PriceLine[] => [{ kind, name: '票价', price, count: 1 }]
const times = (departs: Dayjs, minutes: number) => ({ departs, arrives: departs.add(minutes, 'minute') })
const flight = (flightNo: string, from: typeof shanghai, to: typeof shanghai, departs: Dayjs): BookedFlight =>
  ({ flightNo, airline: '东方航空', from, to, cabin: '经济舱', ...times(departs, 140) })

const ride = (price: number, departs: Dayjs) => ({
  product: 'car' as const,
  lines: fare(price),
  details: { from: '虹桥机场', to: '江畔花园酒店', carType: '快车', supplyType: 2, payMode: 0, ...times(departs, 42) },
})

/** Every product in turn. */
function pastTrip(world: World, index: number, daysAgo: number) {
  const { at } = fixing(world)
  const starts = at(-daysAgo, '08:30')
  const flights = [flight('MU5101', shanghai, beijing, starts), flight('MU5122', beijing, shanghai, at(-daysAgo, '19:00'))]
  const trains = [{ trainNo: 'G7', from: '上海虹桥', to: '南京南', seatName: '二等座', ...times(starts, 65) }]
  const meal = { restaurant: '江南小厨（陆家嘴店）', content: '招牌牛肉饭等2件商品', address: '世纪大道100号', arrives: at(-daysAgo, '12:10') }
  return [
    fixedStay(world, 321001 + index % 7, -daysAgo, 1),
    { product: 'flight', lines: fare(1680 + 10 * index, 'airFare'), details: { way: 'roundTrip', flights } },
    ride(46.35 + index, starts),
    { product: 'train', lines: fare(139.5), details: { trains } },
    { product: 'takeout', lines: fare(38.5), details: meal },
  ][index % 5] as OrderDraft
}

/** The accounts with orders to invoice. Those who `hasHistory` have had 25 more invoiced. */
export const invoicers = [
  { name: 'treasurer', at: 'haitang', firstNo: 20261100, count: 14, hasHistory: true },
  { name: 'treasurer', at: 'xinghe', firstNo: 20261200, count: 13, hasHistory: false },
  { name: 'accountant', at: 'yuanfan', firstNo: 20261300, count: 22, hasHistory: true },
] as const

/** The hotel orders of an account's earlier requests, the newest first. */
export const invoicedNos = (firstNo: number) => Array.from({ length: 25 }, (_, index) => `H${firstNo + 70 + index}`)

fixedOrders('to invoice', (fix, world) => {
  const { at, ago, by } = fixing(world)
  for (const { name, at: enterprise, firstNo, count, hasHistory } of invoicers) {
    const business = { ...by(name, {}, enterprise), state: 'done' as const }
    const own = { ...business, business: undefined }
    for (let index = 0; index < 2 * count; index++) {
      const trip = pastTrip(world, index >> 1, index + 2)
      fix(`${productOf(trip).letter}${firstNo + index + 1}`, { ...trip, ...index % 2 ? own : business, createdAt: at(-index - 3, '09:00') })
    }
    // What coupons have left of two fares.
    for (const tenths of [1, 2]) {
      fix(`C${firstNo + 60 + tenths}`, { ...own, createdAt: ago(60 * tenths), ...ride(tenths / 10, ago(60 * tenths)) })
    }
    if (!hasHistory) continue
    invoicedNos(firstNo).forEach((no, index) =>
      fix(no, { ...business, createdAt: at(-62 - 3 * index, '09:00'), ...fixedStay(world, 321001 + index % 7, -60 - 3 * index, 1) }))
  }
})
