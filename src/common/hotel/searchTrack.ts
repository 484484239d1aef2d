import type { SearchTrack } from '../endpoints/hotel/rooms'
import { globalData } from '../globalData'
import { getHotelSearch } from './search'

/**
 * Where the hotel stood in the list from which it was opened, and what that was narrowed by; null without a list. The newest pages
 * say which search it was, and so also name the place around which it looked.
 */
export function sethotelConditions(hotelId: number | string = '', isInternational?: boolean): SearchTrack | null {
  const { hotelListId, hotelListIndex, hotelListRecommend, hotelDistance, hotelRankType, hotelMinPrice, hotelConditions = [] } = globalData
  if (Number(hotelListId) !== Number(hotelId) || !(Number(hotelMinPrice) > 0 || Number(hotelRankType) > 0)) return null
  const around = isInternational === undefined ? undefined : getHotelSearch(isInternational).postion
  const [kind = '', place = ''] = around?.Name?.split('_') ?? []
  return {
    HotelPosition: hotelListIndex || 0,
    IsRecommend: !!hotelListRecommend,
    HotelDistance: hotelDistance || 0,
    RankType: hotelRankType || 1,
    MinPrice: hotelMinPrice || 0,
    ConditionList: [
      ...hotelConditions.map(({ Name, Value }) => ({ UniqueKey: Name, UniqueKeyType: Value.split('_')[0]! })),
      ...kind ? [{ UniqueKey: place, UniqueKeyType: kind }] : [],
    ],
  }
}
