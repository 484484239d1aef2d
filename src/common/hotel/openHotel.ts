import { gift } from '@/kit/draft'
import { navigateTo } from '@/kit/page'
import type { SearchTrack } from '../endpoints/hotel/rooms'
import { getHotelSearch } from './search'
import type { HotelCondition, HotelRow } from './types'

/** A hotel as a list has shown it. Its page passes it on to the order form. */
export interface OpenedHotel {
  row: Partial<HotelRow>
  /** Where it stood in the list, and what that was narrowed by: for statistics. */
  track?: SearchTrack
}
export const openedHotel = gift<OpenedHotel>('openedHotel')

interface HotelsList {
  /** Every row of the search. */
  allList?: HotelRow[]
  conditions?: HotelCondition[]
  rankType?: string | number
  isInternational?: boolean
  StandardAmount?: number
  /** Which page the hotel was found on. */
  source?: string
  /** 1: the second generation books with points. */
  ispoint?: number
  generation?: 2 | 3
}

function trackOf(
  { HotelId, Distance, MinPrice }: HotelRow,
  { allList = [], conditions = [], rankType, isInternational = false, generation = 3 }: HotelsList,
): SearchTrack | undefined {
  const position = allList.findIndex(other => Number(other.HotelId) === Number(HotelId))
  if (position < 0 || !(Number(MinPrice) > 0 || Number(rankType) > 0)) return
  // Only the newest pages tell around which place they have searched.
  const around = generation === 3 ? getHotelSearch(isInternational).postion : undefined
  const [kind = '', place = ''] = around?.Name?.split('_') ?? []
  return {
    HotelPosition: position,
    IsRecommend: !!allList[position]!.IsRecommend,
    HotelDistance: Distance || 0,
    RankType: rankType || 1,
    MinPrice: MinPrice || 0,
    ConditionList: [
      ...conditions.map(({ Name, Value }) => ({ UniqueKey: Name, UniqueKeyType: Value.split('_')[0]! })),
      ...kind ? [{ UniqueKey: place, UniqueKeyType: kind }] : [],
    ],
  }
}

/** Opens the page of a tapped hotel. */
export function openHotel(row: HotelRow, list: HotelsList) {
  const { isInternational = false, StandardAmount = 0, source, ispoint = 0, generation = 3 } = list
  if (!(row.HotelId > 0)) return
  openedHotel.give({ row, track: trackOf(row, list) }, () =>
    navigateTo(`/pages/product${generation}.0/hotel/detail/detail`, generation === 2
      ? { Hid: row.HotelId, frompage: source ?? '', ispoint, isInternational: Number(!!row.IsInternational) }
      : { Hid: row.HotelId, frompage: source, isInternational: Number(isInternational), standardAmount: StandardAmount }))
}
