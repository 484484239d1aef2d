import { navigateTo } from '@/kit/page'
import { globalData } from '../globalData'
import { useIndexHotelStore } from '../store/indexHotel'
import type { HotelRow } from './types'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The detail page shows it until its own data has come. */
    hotelListToDetailInfo?: HotelRow
    /** Where the hotel stood in its list, for the detail page's statistics. */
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
}

/** Hands a tapped hotel over to its own page, and opens that. */
export function openHotel(
  hotel: HotelRow,
  { allList = [], rankType = '', isInternational = false, StandardAmount = 0, source }: HotelsList,
) {
  const { HotelId, Distance, MinPrice } = hotel
  const position = allList.findIndex(other => Number(other.HotelId) === Number(HotelId))
  if (position >= 0) {
    Object.assign(globalData, {
      hotelListIndex: position,
      hotelListRecommend: !!allList[position]!.IsRecommend,
      hotelDistance: Distance,
      hotelRankType: rankType,
      hotelMinPrice: MinPrice,
    })
  }
  globalData.hotelListToDetailInfo = { ...hotel }
  if (!(HotelId > 0)) return
  navigateTo('/pages/product3.0/hotel/detail/detail', {
    Hid: HotelId,
    frompage: source,
    isInternational: Number(isInternational),
    standardAmount: StandardAmount,
  })
  useIndexHotelStore().setHotelDetailInfo(hotel)
}
