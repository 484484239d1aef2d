import type { Envelope } from '@/common/endpoint'
import type { HotelRow, HotelSearchParams, HotelSearchResult, RankOption } from '@/common/hotel/types'
import { GetResultState } from '@/common/request'

type Reply = Envelope & HotelSearchResult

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

const isSessionEnd = (code = '') => ['8000', '8001'].includes(code)

/** Reads the reply to a search. An empty result, with its reason, is not an error. */
export async function hotelPageOf(params: HotelSearchParams, coming: Reply | Promise<Reply>): Promise<HotelPage> {
  try {
    const reply = await coming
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
