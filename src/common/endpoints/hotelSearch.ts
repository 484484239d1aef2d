import { endpoint, type Reply } from '../endpoint'
import { b2bEndpoints } from './b2b'

/** Ways to share what a cheaper room saves; the traveller picks some. */
export interface SavingBonusRuleInfo {
  Remark?: string
  Rules?: { Id: number, Rule: string, Example: string, IsSelected?: boolean }[]
}

export const hotelSearchEndpoints = {
  RecommendDataCity: endpoint('hotel-front-api', 'hotel-home/recommend-data-city', 'POST'),
  HotelSearch: { ...b2bEndpoints.HotelSearch, method: 'POST' as const },
  GetTravelStandardRewardRule: endpoint<{ DestCode: string }, Reply<SavingBonusRuleInfo | null>>('b2b', 'Hotel/GetTravelStandardRewardRule', 'POST'),
  GetBetterRoomList: endpoint('hotel', 'api/hotel/info/GetBetterRoomList', 'POST'),
}
