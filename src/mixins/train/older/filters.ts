import type { FilterEntry, TrainFilter } from '@/common/endpoints/train/search'
import { pick } from '@/common/utils/pick'
import { resultOf, tapEntry } from '@/componentsV3/common/search-filter/filterLists'

/** The older lists' four filters; `field` is their place in the request. */
const sections = [
  { subType: 1, list: 'TrainTypeList', field: 'TrainTypeList', title: '车型选择' },
  { subType: 2, list: 'DepartStationList', field: 'DepartStationList', title: '出发车站' },
  { subType: 3, list: 'ArriveStationList', field: 'ArriveStationList', title: '到达车站' },
  { subType: 4, list: 'DepartTimeList', field: 'TrainDepartTimeList', title: '出发时间' },
] as const
export type FilterSection = typeof sections[number]

export const sectionsOf = (lists: TrainFilter = {}) =>
  sections.map(section => ({ ...section, entries: lists[section.list] ?? [] })).filter(({ entries }) => entries.length)

/** Here a second tap does not give up a station. */
export const withEntry = (lists: TrainFilter, { subType, list }: FilterSection, entry: FilterEntry) =>
  entry.IsSelect && list.endsWith('StationList') ? lists : tapEntry(lists, subType, entry)

/** What the marked entries ask of a search. */
export const filtersOf = (lists: TrainFilter) => pick(resultOf(lists, false, false)[0], sections.map(({ field }) => field))
