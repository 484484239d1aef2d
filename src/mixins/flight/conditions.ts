import { isSameId } from '@/common/endpoint'
import type { FlightFilter, FlightFilterEntry, FlightFilterParams } from '@/common/endpoints/flight/list'

/** The filter lists, in the order of their chips. */
export const filterLists = [
  { Type: 0, list: 'SpecialFilters' },
  { Type: 1, list: 'AirlineList' },
  { Type: 4, list: 'DepartTimeList' },
  { Type: 5, list: 'TransferCityList' },
  { Type: 2, list: 'DepartAirportList' },
  { Type: 3, list: 'ArriveAirportList' },
] as const
export type ConditionType = typeof filterLists[number]['Type']

/** A chosen entry of a filter list. */
export interface Condition extends Pick<FlightFilterEntry, 'Id' | 'Name'> {
  Type: ConditionType
}

export const directOnly: Condition = { Type: 0, Id: 1, Name: '仅看直飞' }
const isSingleChoice = (Type: ConditionType) => Type === 2 || Type === 3

const isSame = (one: Condition, other: Condition) => one.Type === other.Type && isSameId(one.Id, other.Id)
export const without = (conditions: Condition[], condition: Condition) => conditions.filter(other => !isSame(other, condition))

/** The entry of no restriction is chosen while no other of its list is. */
export const isChosen = (conditions: Condition[], entry: Condition) =>
  entry.Id ? conditions.some(other => isSame(other, entry)) : !conditions.some(({ Type }) => Type === entry.Type)

export function afterTap(conditions: Condition[], entry: Condition): Condition[] {
  const ofOtherLists = conditions.filter(({ Type }) => Type !== entry.Type)
  if (!entry.Id) return ofOtherLists
  if (isSingleChoice(entry.Type)) return [...ofOtherLists, entry]
  return isChosen(conditions, entry) ? without(conditions, entry) : [...conditions, entry]
}

export const entriesOf = (filter: FlightFilter, Type: ConditionType) =>
  (filter[filterLists.find(list => list.Type === Type)!.list] ?? []).map(entry => ({ ...entry, Type }))

/** The entries that pass the test, in the order of the lists. */
export const conditionsIn = (filter: FlightFilter, test: (entry: FlightFilterEntry & Condition) => unknown): Condition[] =>
  filterLists.flatMap(({ Type }) => entriesOf(filter, Type).filter(entry => entry.Id && test(entry)))

export function paramsOf(conditions: Condition[]): Required<FlightFilterParams> {
  const ids = (type: ConditionType) => conditions.filter(({ Type }) => Type === type).map(({ Id }) => Id)
  return {
    SpecialFilters: ids(0),
    AirlineCodeList: ids(1),
    FilterDepartAirportId: ids(2)[0] ?? 0,
    FilterArriveAirportId: ids(3)[0] ?? 0,
    FlightDepartTimeList: ids(4),
    FilterTransferCityIds: ids(5),
  }
}

/** Transfer cities do not count. */
export const countOf = (conditions: Condition[]) => conditions.filter(({ Type }) => Type !== 5).length
