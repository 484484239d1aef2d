import type { DirectionOptions, FilterOption, Itinerary, OptionList } from '@/common/endpoints/flight/internationalList'
import type { FilterId } from '@/common/endpoints/flight/list'

export type Direction = 'goFilter' | 'backFilter'
export type ByDirection<Value> = Record<Direction, Value>

/** The keys of a direction's chosen options. That of no restriction is never among them. */
export type Choices = Partial<Record<OptionList, FilterId[]>>

const isSingleChoice = (list: OptionList) => list === 'departAirportList' || list === 'arriveAirportList'
export const keyOf = (list: OptionList, { id, value }: FilterOption) =>
  (isSingleChoice(list) || list === 'transferCityList' ? value : id) || 0
const isSame = (one: FilterId, other: FilterId) => String(one) === String(other)

/** No restriction is chosen while nothing else of its list is. */
export const isChosen = (choices: Choices, list: OptionList, key: FilterId) =>
  isSame(key, 0) ? !choices[list]?.length : !!choices[list]?.some(other => isSame(other, key))

const keysIn = (options: DirectionOptions, list: OptionList, test: (option: FilterOption) => unknown) =>
  (options[list] ?? []).filter(test).map(option => keyOf(list, option)).filter(key => !isSame(key, 0))

/** What the service marks as applied. */
export const markedIn = (options: DirectionOptions): Choices =>
  Object.fromEntries((Object.keys(options) as OptionList[]).map(list => [list, keysIn(options, list, ({ select }) => select)]))

/** The choices after a tap, in the order of the options; none when the list has no such option. */
export function sortClick(options: DirectionOptions, choices: Choices, list: OptionList, key: FilterId): Choices | undefined {
  if (!options[list]?.some(option => isSame(keyOf(list, option), key))) return undefined
  const keepsOthers = !isSame(key, 0) && !isSingleChoice(list)
  const staysOn = (own: FilterId) => isSame(own, key) ? !isChosen(choices, list, own) : keepsOthers && isChosen(choices, list, own)
  return { ...choices, [list]: keysIn(options, list, option => staysOn(keyOf(list, option))) }
}

export const paramsOf = (choices: Choices) => ({
  specialFilterList: choices.specialFilterList ?? [],
  airlineCodeList: choices.airlineList ?? [],
  filterDepartAirportCode: choices.departAirportList?.[0] ?? '0',
  filterArriveAirportCode: choices.arriveAirportList?.[0] ?? '0',
  flightDepartTimeList: choices.departTimeList ?? [],
  flightArriveTimeList: choices.arriveTimeList ?? [],
  transferCityList: choices.transferCityList ?? [],
})

export const countOf = (choices: Choices) => Object.values(choices).flat().length

/** A `rank` counts from 1. */
export const rankNames = ['价格 低 → 高', '耗时 短 → 长', '起飞 早 → 晚', '起飞 晚 → 早', '到达 早 → 晚', '到达 晚 → 早']

export interface SortDetail {
  sortPriority: 'goFirst' | 'backFirst'
  goRank: number
  backRank: number
}
export const firstSort = (): SortDetail => ({ sortPriority: 'goFirst', goRank: 1, backRank: 1 })

/** What stands on a row's arrow and, of a single stop or transfer, its city. */
export function detoursOf({ transferNum, stopNum, transferCitys, stopCitys }: Itinerary) {
  const isOnlyOne = transferNum + stopNum === 1
  const counted = (count: number, word: string) => count > 0 ? `${isOnlyOne ? '' : count}${word}` : ''
  return { tag: counted(transferNum, '转') + counted(stopNum, '停'), city: isOnlyOne ? stopCitys?.[0] ?? transferCitys?.[0] : undefined }
}
