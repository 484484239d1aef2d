import { IsAreaId } from '@/common/hotel/search'
import type { FilterItem, HotelCondition } from '@/common/hotel/types'
import type { TripTerms } from '@/common/settings'

type Type = HotelCondition['Type']
export type Choice = Pick<FilterItem, 'Name' | 'Value'>

export const moreFilters: Type[] = ['brand', 'bedFood', 'people', 'screen', 'price', 'star']
const brandPanels: Type[] = ['protocol', ...moreFilters]

const isBrand = (value: string) => value.startsWith('6_')

export const without = <Item extends Choice>(list: Item[], items: Choice[]) =>
  list.filter(({ Value }) => !items.some(item => item.Value === Value))
export const has = (list: Choice[], { Value }: Choice) => list.some(item => item.Value === Value)
export const toggle = (list: Choice[], item: Choice) => has(list, item) ? without(list, [item]) : [...list, item]

/** Areas and brands show in their panel also when they were chosen as the keyword. */
const isOf = ({ Type, Value }: HotelCondition, type: Type) =>
  Type === type || (Type === 'IndexKey' && ((type === 'Area' && IsAreaId(Value)) || (type === 'brand' && isBrand(Value))))

export const chosenOf = (conditions: HotelCondition[], ...types: Type[]) =>
  conditions.filter(condition => types.some(type => isOf(condition, type)))

/** Puts new choices of one kind in the place of the old ones. A keyword that is still among them stays the keyword. */
export function choose(conditions: HotelCondition[], type: Type, items: Choice[]): HotelCondition[] {
  const before = chosenOf(conditions, type)
  return [
    ...conditions.filter(condition => !before.includes(condition)),
    ...items.map(({ Value, Name }) => before.find(condition => condition.Value === Value) ?? { Value, Name, Type: type }),
  ]
}

export const drop = (conditions: HotelCondition[], ...types: Type[]) => conditions.filter(({ Type }) => !types.includes(Type))

/** Removes the keyword; if it is a brand, also clears the filter panels that offer brands. */
export function dropKeyword(conditions: HotelCondition[]): HotelCondition[] {
  const { Value = '' } = conditions.find(({ Type }) => Type === 'IndexKey') ?? {}
  if (isBrand(Value)) return drop(conditions, 'IndexKey', ...brandPanels)
  return drop(conditions, 'IndexKey', ...Value.startsWith('7_') ? moreFilters : [])
}

/** A new keyword takes the place of areas and brands. When a brand comes or goes, both panels that offer brands start empty. */
export function replaceKeyword(conditions: HotelCondition[], keyword: HotelCondition[]): HotelCondition[] {
  const changesBrand = [...conditions, ...keyword].some(({ Type, Value }) => Type === 'IndexKey' && isBrand(Value))
  return [...keyword, ...drop(conditions, 'IndexKey', 'Area', 'brand', ...changesBrand ? brandPanels : [])]
}

/** The fast tag that the coupon asks for with which the search was begun. It takes effect with the next search, once. */
export function takeCouponTag<Tag extends Choice>(trip: TripTerms, tags: Tag[]): Tag | undefined {
  const { hotelCouponFilter } = trip
  if (tags.length) trip.hotelCouponFilter = undefined
  return tags.find(({ Value }) => Value === hotelCouponFilter)
}

/** Removes the leading "不限" entry, which panels do not show. */
export function removeNoLimit<Item extends { Name: string }>(list: Item[] = []): Item[] {
  const place = list.findIndex(({ Name }) => Name === '不限')
  return list.filter((_, index) => index !== place)
}
