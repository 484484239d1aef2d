import { endpoint, type NewReply, type Reply } from '../endpoint'
import type { FilterValue } from '../hotel/types'
import { b2bEndpoints } from './b2b'

/** Ways to share what a cheaper room saves; the traveller picks some. */
export interface SavingBonusRuleInfo {
  Remark?: string
  Rules?: { Id: FilterValue, Rule: string, Example: string, IsSelected?: boolean }[]
}

export interface BusinessDistrict {
  businessDistrictCode: FilterValue
  businessDistrictName: string
}

/** A hotel that the member may be looking for, and where others stay. */
export interface CityRecommendation {
  hotelId?: number
  hotelName?: string
  businessDistrictList?: BusinessDistrict[]
}

export const hotelSearchEndpoints = {
  RecommendDataCity: endpoint<{ cityCode: FilterValue, isInternational: number }, NewReply<CityRecommendation | null>>('hotel-front-api', 'hotel-home/recommend-data-city', 'POST'),
  HotelSearch: { ...b2bEndpoints.HotelSearch, method: 'POST' as const },
  GetTravelStandardRewardRule: endpoint<{ DestCode: string }, Reply<SavingBonusRuleInfo | null>>('b2b', 'Hotel/GetTravelStandardRewardRule', 'POST'),
  GetBetterRoomList: endpoint('hotel', 'api/hotel/info/GetBetterRoomList', 'POST'),
}
