import { navigateTo } from '@/kit/page'
import { globalData } from '../globalData'
import { useIndexHotelStore } from '../store/indexHotel'
import type { HotelRow } from './types'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The detail page shows it until its own data has come. */
    hotelListToDetailInfo?: HotelRow
    /** The hotel that was last opened from a list, and where it stood there: for statistics. */
    hotelListId?: number
    hotelListIndex?: number
    hotelListRecommend?: boolean
    hotelDistance?: number
    hotelRankType?: string | number
    hotelMinPrice?: number | string
  }
}

interface HotelsList {
  /** Every row of the search. */
  allList?: HotelRow[]
  rankType?: string | number
  isInternational?: boolean
  StandardAmount?: number
  /** Which page the hotel was found on. */
  source?: string
  /** 1: the second generation books with points. */
  ispoint?: number
  generation?: 2 | 3
}

/** Hands a tapped hotel over to its own page, and opens that. */
export function openHotel(
  hotel: HotelRow,
  { allList = [], rankType = '', isInternational = false, StandardAmount = 0, source, ispoint = 0, generation = 3 }: HotelsList,
) {
  const { HotelId, Distance, MinPrice } = hotel
  const position = allList.findIndex(other => Number(other.HotelId) === Number(HotelId))
  if (position >= 0) {
    Object.assign(globalData, {
      hotelListId: HotelId,
      hotelListIndex: position,
      hotelListRecommend: !!allList[position]!.IsRecommend,
      hotelDistance: Distance,
      hotelRankType: rankType,
      hotelMinPrice: MinPrice,
    })
  }
  globalData.hotelListToDetailInfo = { ...hotel }
  if (!(HotelId > 0)) return
  navigateTo(`/pages/product${generation}.0/hotel/detail/detail`, generation === 2
    ? { Hid: HotelId, frompage: source ?? '', ispoint, isInternational: Number(!!hotel.IsInternational) }
    : { Hid: HotelId, frompage: source, isInternational: Number(isInternational), standardAmount: StandardAmount })
  useIndexHotelStore().setHotelDetailInfo(hotel)
}
