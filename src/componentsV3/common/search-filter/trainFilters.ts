import type { TrainListParams, TransferTrainsParams } from '@/common/endpoints/train/search'
import type { Chip, SelectValue } from './sortAndChips'

/** The bar after a tap. */
export interface BarState {
  sortType: number
  filterList: Pick<Chip, 'type' | 'value'>[]
}

/** Ids that the bar's chips stand for; the advanced filter knows more. */
export const highSpeedTypes = [1, 2]
const barTimes = [2, 3, 4]
export const withTickets = 1

export const without = (ids: number[], others: number[]) => ids.filter(id => !others.includes(id))
export const hasChip = ({ filterList }: BarState, type: number) => filterList.some(chip => chip.type === type)

/** A search for every train; route and day are still to be filled in. */
export const unfilteredSearch = (): TrainListParams => ({
  DepartStationCode: '',
  ArriveStationCode: '',
  DepartDate: '',
  Rank: 0,
  DepartStationList: ['不限'],
  ArriveStationList: ['不限'],
  TrainTypeList: [],
  TrainDepartTimeList: [],
})

/** Of a search, what is chosen on its list. */
export const chosenFields = [
  'Rank', 'TrainTypeList', 'TrainDepartTimeList', 'TrainArriveTimeList', 'DepartStationList', 'ArriveStationList',
] as const

/** The order, the types and the times that the bar asks for. Of `kept`, whatever has no chip stays. */
export const barFilters = (bar: BarState, kept = unfilteredSearch()) => ({
  Rank: bar.sortType,
  TrainTypeList: [...without(kept.TrainTypeList, highSpeedTypes), ...(hasChip(bar, 1) ? highSpeedTypes : [])],
  TrainDepartTimeList: [
    ...without(kept.TrainDepartTimeList, barTimes),
    ...bar.filterList.filter(({ type }) => type === 2).map(({ value }) => value as number),
  ],
})

/** The chips that are on for a search. */
export const barValuesOf = (search: TrainListParams & TransferTrainsParams): SelectValue[] => [
  ...(highSpeedTypes.every(id => search.TrainTypeList.includes(id)) ? [{ type: 1, value: true }] : []),
  ...search.TrainDepartTimeList.map(value => ({ type: 2, value })),
  ...(search.IsCommonlyUsed ? [{ type: 3 }] : []),
  ...(search.IsOnlyHaveTicket || search.FilterRecommendList?.includes(withTickets) ? [{ type: 0 }] : []),
]

const isRestricted = ([station]: string[]) => !!station && station !== '不限'

export const filterCountOf = ({ TrainTypeList, TrainDepartTimeList, DepartStationList, ArriveStationList }: TrainListParams) =>
  TrainTypeList.length + TrainDepartTimeList.length + Number(isRestricted(DepartStationList)) + Number(isRestricted(ArriveStationList))

export const hasHighSpeed = (trains: { TrainNo: string }[]) => trains.some(({ TrainNo }) => /[DGSC]/.test(TrainNo))
