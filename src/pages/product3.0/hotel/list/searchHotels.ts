import { watch } from 'vue'
import type { Envelope } from '@/common/endpoint'
import { hotelEndpoints } from '@/common/endpoints/b2b/hotel'
import { isSameSearch } from '@/common/hotel/search'
import type { HotelRow, HotelSearchParams, HotelSearchResult, RankOption } from '@/common/hotel/types'
import { $request, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/sensors'
import { useSearchStore } from '@/common/store/search'

export interface HotelPage {
  rows: HotelRow[]
  isLast: boolean
  /** Hotels on all pages. */
  count: number
  RankList?: RankOption[]
  /** Why there are none. */
  message?: string
  /** There may be some in a moment. */
  isRefused?: boolean
}

/** ms after which a reply that was asked for ahead may be lost */
const patience = 5000

/** What the search form has asked ahead, if it was this. */
export async function prefetched(params: HotelSearchParams): Promise<Envelope & HotelSearchResult | undefined> {
  const { hotelList } = useSearchStore().modules
  if (!isSameSearch(hotelList.searchParams, params)) return
  if (hotelList.loading) {
    await new Promise<unknown>((resolve) => {
      watch(() => hotelList.loading, resolve, { once: true })
      setTimeout(resolve, patience)
    })
  }
  const { searchParams, searchResult } = hotelList
  if (!Array.isArray(searchResult) && isSameSearch(searchParams, params)) return searchResult
}

const isSessionEnd = (code = '') => ['8000', '8001'].includes(code)

async function ask(params: HotelSearchParams) {
  const track = $Sensors.requestTrackCurry()
  const reply = await $request({ apiName: hotelEndpoints.HotelSearch, params, config: { notNeedAbort: true } })
  track('散房酒店列表搜索', hotelEndpoints.HotelSearch)
  return reply
}

/** One page of hotels. That there are none, and why, is an answer too. */
export async function searchHotels(params: HotelSearchParams, known?: Envelope & HotelSearchResult): Promise<HotelPage> {
  try {
    const reply = known ?? await ask(params)
    if (!GetResultState(reply)) throw reply
    const { HotelList: rows = [], PageInfo: { Index, Size, ResultAmount: count = 0 } = { ...params.Page!, ResultAmount: 0 }, RankList } = reply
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
