import type { Dayjs } from 'dayjs'
import { mealUses } from '../../../src/common/endpoints/meals/takeout'
import { type World, worldPart } from '../../machinery/world'
import { type Member, memberPart } from '../members/members'
import { people } from '../members/people'
import { moveOn } from '../orders/life'
import type { Business, Order } from '../orders/record'

export const restaurant = '江南小厨（陆家嘴店）'
/** Within every purpose's limit, over each, and more than the enterprise allows at all. */
export const dishes = [{ name: '招牌牛肉饭', price: 28 }, { name: '双人套餐', price: 68 }, { name: '十人聚餐', price: 328 }]
export const addresses = [{ name: '浦东新区世纪大道100号18层', isAway: false }, { name: '苏州市工业园区星湖街328号', isAway: true }]

/** Yuan for one meal. */
export const limits = { [mealUses.overtime]: 35, [mealUses.trip]: 50, [mealUses.other]: 40 }
export const highestPrice = 200

/** A meal that is saved ahead. It gets its order at the checkout. */
export interface SavedMeal {
  id: string
  member: Member
  savedAt: Dayjs
  phone: string
  /** Neither on a private meal. */
  useType?: number
  business?: Business
  basket?: { dish: typeof dishes[number], address: typeof addresses[number] }
  order?: Order<'takeout'>
}

export const savedMealsOf = worldPart(() => new Map<string, SavedMeal>())
export const bindingOf = memberPart((_, { person }) => ({ phone: person === people.traveller ? person.phone : '' }))

const minutesKept = 30

export function isUnfinished(world: World, { order, savedAt }: SavedMeal) {
  if (!order) return world.clock.now().diff(savedAt, 'minute') < minutesKept
  moveOn(world, order)
  return order.state === 'toPay'
}

export const orderingPageOf = ({ id }: SavedMeal) => `/partners/meals/${id}`
