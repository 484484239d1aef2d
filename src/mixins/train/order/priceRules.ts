import type { FeeGroup, FeeLine } from '@/common/endpoints/orderForm/types'
import { sumYuan, timesYuan } from '@/common/utils/money'
import { legName } from './trains'

/** Something that each traveller is charged for. */
export interface Item {
  name: string
  price: number
  /** Not by the enterprise. */
  isPersonal?: boolean
}

export interface Purchase {
  count: number
  /** One for each leg. */
  tickets: Item[]
  /** The grab package. */
  speed?: Item
  /** These two are charged on each leg. */
  modeCharge?: Item
  insurances: Item[]
  topspeed?: Item
}

/** The groups of the price detail, what they come to, and how much of that is personal. */
export function priceOf({ count, tickets, speed, modeCharge, insurances, topspeed }: Purchase, topspeedTitle = '优质服务') {
  const onLeg = (item: Item, index: number) =>
    tickets.length > 1 ? { ...item, name: `${item.name}(${legName(index, tickets.length)})` } : item
  const onEachLeg = (item: Item) => tickets.map((_, index) => onLeg(item, index))
  const costOf = (items: Item[]) => sumYuan(...items.map(({ price }) => timesYuan(price, count)))
  const lineOf = ({ name, price, isPersonal }: Item): FeeLine =>
    ({ Title: isPersonal ? `${name}(个人支付)` : name, Quantity: count, UnitPrice: price })

  const fares = [...tickets.map(onLeg), ...speed ? [speed] : [], ...modeCharge ? onEachLeg(modeCharge) : []]
  const services = topspeed ? [topspeed] : []
  const covers = insurances.flatMap(onEachLeg)
  const all = [...fares, ...services, ...covers]
  const groups: FeeGroup[] = [
    { Title: '火车票费用', TotalAmount: costOf(fares), SubFeeLDetailist: fares.map(lineOf) },
    { Title: topspeedTitle, TotalAmount: 0, SubFeeLDetailist: services.map(lineOf) },
    { Title: '保险费用', TotalAmount: 0, SubFeeLDetailist: covers.map(lineOf) },
  ]
  return { groups, total: costOf(all), personal: costOf(all.filter(({ isPersonal }) => isPersonal)) }
}

/** A coupon only lowers the enterprise's share. */
export const afterCoupon = (total: number, personal: number, coupon: number) =>
  sumYuan(Math.max(sumYuan(total, -personal, -coupon), 0), personal)
