import { isSameId } from '@/common/endpoint'
import type { FilterEntry, TrainFilter } from '@/common/endpoints/train/search'
import { withTickets } from './trainFilters'

const unrestricted = '不限'
/** Sections with one choice. */
const stations: unknown[] = [2, 3]

/** In the order in which they are shown. */
export const sections = [
  { subType: 0, list: 'TrainRecommendList', title: '推荐筛选' },
  { subType: 1, list: 'TrainTypeList', title: '车次类型' },
  { subType: 4, list: 'DepartTimeList', title: '出发时间' },
  { subType: 5, list: 'ArriveTimeList', title: '到达时间' },
  { subType: 2, list: 'DepartStationList', title: '出发车站' },
  { subType: 3, list: 'ArriveStationList', title: '到达车站' },
  { subType: 6, list: 'TransferCityList', title: '中转城市' },
  { subType: 7, list: 'TransferTimeList', title: '换乘时长' },
] as const
type SubType = typeof sections[number]['subType']

const select = (entries: FilterEntry[], isSelected: (entry: FilterEntry) => boolean) =>
  entries.map(entry => ({ ...entry, IsSelect: isSelected(entry) }))

/** The lists after a tap on an entry: one station at most, several of anything else, "不限" when nothing is left. */
export function tapEntry(lists: TrainFilter, subType: unknown, { Id, Name }: Pick<FilterEntry, 'Id' | 'Name'>): TrainFilter {
  const list = sections.find(section => section.subType === subType)?.list
  const entries = list && lists[list]
  if (!list || !entries?.length) return lists

  const selected = select(entries, (entry) => {
    if (stations.includes(subType)) return entry.Name === Name && !entry.IsSelect
    if (!Id || !entry.Id) return !Id && !entry.Id
    return isSameId(entry.Id, Id) ? !entry.IsSelect : !!entry.IsSelect
  })
  if (!selected.some(({ IsSelect }) => IsSelect)) selected[0]!.IsSelect = true
  return { ...lists, [list]: selected }
}

export const withoutRestrictions = (lists: TrainFilter): TrainFilter =>
  Object.fromEntries(sections.map(({ list }) => [list, select(lists[list] ?? [], ({ Id }) => !Id)]))

export interface FilterResult {
  TrainTypeList: number[]
  DepartStationList: string[]
  ArriveStationList: string[]
  TrainDepartTimeList: number[]
  TrainArriveTimeList: number[]
  /** The filter is only reporting its initial state, so no search is needed. */
  isSetFilterCount: boolean
  /** Direct trains. */
  IsOnlyHaveTicket?: number
  /** Journeys with a change of trains. */
  TransferCityList?: string[]
  TransferTimeList?: number[]
  FilterRecommendList?: number[]
}

export interface ChosenEntry {
  type: SubType
  entity: FilterEntry
}

/** What the lists ask of a search, and the chosen entries one by one. */
export function resultOf(lists: TrainFilter, isTransfer: boolean, isSetFilterCount: boolean): [FilterResult, ChosenEntry[]] {
  const chosen = (list: keyof TrainFilter) => (lists[list] ?? []).filter(({ IsSelect }) => IsSelect)
  const names = (list: keyof TrainFilter) => chosen(list).map(({ Name }) => Name)
  const ids = (list: keyof TrainFilter) => chosen(list).map(({ Id }) => Number(Id)).filter(Id => Id)

  const params = {
    TrainTypeList: ids('TrainTypeList'),
    DepartStationList: names('DepartStationList'),
    ArriveStationList: names('ArriveStationList'),
    TrainDepartTimeList: ids('DepartTimeList'),
    TrainArriveTimeList: ids('ArriveTimeList'),
    isSetFilterCount,
  }
  const ownParams = isTransfer
    ? {
        TransferCityList: names('TransferCityList').filter(name => name !== unrestricted),
        TransferTimeList: ids('TransferTimeList'),
        FilterRecommendList: ids('TrainRecommendList'),
      }
    : { IsOnlyHaveTicket: ids('TrainRecommendList').includes(withTickets) ? 1 : 0 }

  const [recommended, ...others] = sections
  return [{ ...params, ...ownParams }, [
    ...others.flatMap(({ subType, list }) =>
      chosen(list).filter(({ Id }) => Id || stations.includes(subType)).map(entity => ({ type: subType, entity }))),
    ...chosen(recommended.list).filter(({ Id }) => isSameId(Id, withTickets)).map(entity => ({ type: recommended.subType, entity })),
  ]]
}

export interface Condition extends Pick<FilterEntry, 'Id' | 'Name'> {
  Type: SubType | 'commonlyUsed'
}

/** What the service has marked, as chips that the user may take away. */
export const conditionsOf = (lists: TrainFilter, order: SubType[] = [3, 2, 4, 5, 1]): Condition[] => order.flatMap((Type) => {
  const { list } = sections.find(({ subType }) => subType === Type)!
  return (lists[list] ?? []).filter(({ IsSelect, Name }) => IsSelect && Name !== unrestricted).map(entry => ({ ...entry, Type }))
})
