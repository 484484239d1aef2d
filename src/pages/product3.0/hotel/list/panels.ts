import { type PriceAndStars, priceOf, starConditions } from '@/common/hotel/priceAndStar'
import type { FilterItem, FilterSubGroup, HotelCondition, HotelFilters } from '@/common/hotel/types'
import { type Choice, has, removeNoLimit, toggle, without } from '@/mixins/hotel/list/choices'

type GroupKey = Exclude<Extract<keyof HotelFilters, `${'Filter' | 'HotelProtocol' | 'HotelNoProtocol'}${string}`>, 'FilterProtocolBudget'>
type Type = HotelCondition['Type']

/** The panels with groups, by the number of their tab. */
export const panels: Partial<Record<number, [key: GroupKey, type: Type][]>> = {
  1: [['FilterArea', 'Area'], ['FilterBusiness', 'Area'], ['FilterAirportTrainStattion', 'Area']],
  2: [['HotelProtocolBrandAll', 'protocol'], ['HotelProtocolBrand', 'protocol'], ['HotelNoProtocolBrand', 'protocol']],
  3: [['FilterBrand', 'brand'], ['FilterBreakfastsAndBedTypes', 'bedFood'], ['FilterPeoples', 'people'], ['FilterPrice', 'price']],
}

type Part = FilterSubGroup & { List: FilterItem[] }

/** A line of a panel's left column. */
export interface PanelGroup {
  key: GroupKey
  type: Type
  Name: string
  /** The middle column chooses between the parts; without one there is a single part. */
  hasParts: boolean
  parts: Part[]
}

export const panelGroups = (panel: number, filters: HotelFilters): PanelGroup[] => (panels[panel] ?? []).flatMap(([key, type]) => {
  const group = filters[key]
  if (!group) return []
  const parts = group.Level === 3 ? group.List ?? [] : [{ Name: '', List: group.List }]
  return {
    key,
    type,
    Name: group.Name,
    hasParts: group.Level === 3,
    parts: parts.map(part => ({ ...part, List: removeNoLimit(part.List ?? []) })),
  }
})

// ---- taps

const isAll = ({ Style }: FilterItem) => Style === 'all'

/** In one list, "all" and the others exclude each other. */
const tapInList = (chosen: Choice[], item: FilterItem, list: FilterItem[]) =>
  toggle(without(chosen, list.filter(other => isAll(other) !== isAll(item))), item)

function tapAgreement(chosen: Choice[], item: FilterItem, part: Part, group: PanelGroup, groups: PanelGroup[]): Choice[] {
  if (group.key === 'HotelProtocolBrand' && !group.hasParts) return chosen
  if (has(chosen, item)) return without(chosen, [item])
  const everything = groups.find(({ key }) => key === 'HotelProtocolBrandAll')
  if (group === everything && !group.hasParts) return [item]
  const rest = everything?.hasParts ? chosen : without(chosen, everything?.parts[0]!.List.filter(isAll) ?? [])
  if (!group.hasParts) return [...rest, item]
  const standsAlone = part.Type === -1
  const excluded = group.parts.filter(({ Type }) => (Type === -1) !== standsAlone).flatMap(({ List }) => List)
  return standsAlone ? [...without(rest, excluded), item] : tapInList(without(rest, excluded), item, part.List)
}

/** What is chosen of the group's type after a tap on an item. */
export function tapItem(chosen: Choice[], item: FilterItem, part: Part, group: PanelGroup, groups: PanelGroup[]): Choice[] {
  switch (group.type) {
    case 'Area': return [item]
    case 'protocol': return tapAgreement(chosen, item, part, group, groups)
    case 'price': return isChosen(chosen, item, group) ? [] : [item]
    case 'bedFood':
      return item.Style === 'bed' ? [...without(chosen, part.List.filter(({ Style }) => Style === 'bed')), item] : toggle(chosen, item)
    default: return tapInList(chosen, item, part.List)
  }
}

// ---- prices

export const highestPrice = 1500

/** A range as the slider gives it; its highest has no upper limit. */
export const priceBetween = (min: number, max: number): Choice => ({
  Name: max <= 200 ? '200以下' : min >= highestPrice ? `${highestPrice}以上` : `￥${min}-${max}`,
  Value: `9_${min},${max}`,
})
export function rangeOf(price?: Choice): [min: number, max: number] {
  const [min = 0, max = highestPrice] = price?.Value.slice(2).split(',').map(Number) ?? []
  return [min, max]
}
export const rangeText = (price?: Choice) => !price || price.Name.startsWith('￥') ? price?.Name ?? '' : `￥${rangeOf(price).join('-')}`

/** What a search form of the older homes has chosen. */
export function priceAndStarsOf({ Price, Stars }: PriceAndStars): HotelCondition[] {
  const price = priceOf(Price)
  return [
    ...price ? [{ ...priceBetween(price.minval, Math.min(price.maxval, highestPrice)), Name: price.name, Type: 'price' as const }] : [],
    ...starConditions(Stars),
  ]
}

// ---- what the columns show

const bare = ({ Name }: Choice) => Name.replace('￥', '')

/** The slider names its ranges as the items do. */
export const isChosen = (chosen: Choice[], item: Choice, { type }: PanelGroup) =>
  type === 'price' ? chosen.some(price => bare(price) === bare(item)) : has(chosen, item)

/** Whether something of the group is chosen. */
export const hasChoice = (chosen: Choice[], { type, parts }: PanelGroup) =>
  type === 'price' ? chosen.length > 0 : parts.some(({ List }) => List.some(item => has(chosen, item)))

/** Long names of agreements stand on two lines. */
export function linesOf({ Name, Style }: FilterItem, { type, hasParts }: PanelGroup): string {
  const { length } = Name
  const first = type !== 'protocol' ? 0 : hasParts ? (Style === 'all' ? 4 : 0) : length > 7 ? 4 : length > 4 ? 2 : 0
  return first ? `${Name.slice(0, first)}\n${Name.slice(first)}` : Name
}
