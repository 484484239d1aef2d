import type { Envelope } from '@/common/endpoint'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { isSameSearch } from '@/common/hotel/search'
import type { HotelSearchParams, HotelSearchResult } from '@/common/hotel/types'
import { trackedRequest } from '@/common/analytics/trackedRequest'
import { hotelPageOf } from '@/mixins/hotel/list/hotelPage'
import { prefetched } from '@/mixins/search/prefetched'

export const prefetchedHotels = (params: HotelSearchParams) => prefetched('hotelList', held => isSameSearch(held, params))

/** Fetches one page of hotels, unless it is known already. */
export const searchHotels = (params: HotelSearchParams, known?: Envelope & HotelSearchResult) =>
  hotelPageOf(params, known ?? trackedRequest('散房酒店列表搜索', { apiName: HotelSearch, params, config: { notNeedAbort: true } }))
