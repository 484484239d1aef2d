import type { Envelope } from '@/common/endpoint'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { isSameSearch } from '@/common/hotel/search'
import type { HotelRow, HotelSearchParams, HotelSearchResult, RankOption } from '@/common/hotel/types'
import { GetResultState } from '@/common/request'
import { trackedRequest } from '@/common/trackedRequest'
import { prefetched } from '@/mixins/search/prefetched'

export interface HotelPage {
  rows: HotelRow[]
  isLast: boolean
  /** The total over all pages. */
  count: number
  RankList?: RankOption[]
  /** Why no hotels were found. */
  message?: string
  /** The service refused the search, so a retry may still find hotels. */
  isRefused?: boolean
}

export const prefetchedHotels = (params: HotelSearchParams) => prefetched('hotelList', held => isSameSearch(held, params))

const isSessionEnd = (code = '') => ['8000', '8001'].includes(code)

const ask = (params: HotelSearchParams) =>
  trackedRequest('散房酒店列表搜索', { apiName: HotelSearch, params, config: { notNeedAbort: true } })

/** Fetches one page of hotels. An empty result, with its reason, is not an error. */
export async function searchHotels(params: HotelSearchParams, known?: Envelope & HotelSearchResult): Promise<HotelPage> {
  try {
    const reply = known ?? await ask(params)
    if (!GetResultState(reply)) throw reply
    const {
      HotelList: rows = [],
      PageInfo: { Index, Size, ResultAmount: count = 0 } = { ...params.Page!, ResultAmount: 0 },
      RankList,
    } = reply
    for (const row of rows) row.ReviewScore = row.ReviewScore?.replace('分', '')
    return { rows, isLast: !rows.length || count <= Index * Size, count, RankList }
  }
  catch (refusal) {
    const { Code, Msg } = (refusal ?? {}) as Envelope
    const isRefused = Code !== '0001'
    if (isRefused && (params.Page!.Index > 1 || !Msg || isSessionEnd(Code))) throw refusal
    return { rows: [], isLast: true, count: 0, message: Msg, isRefused }
  }
}
