import { defineStore } from 'pinia'
import { stamp } from '../clock'
import type { Endpoint, Envelope } from '../endpoint'
import { GetFlightListV2 } from '../endpoints/flight/list'
import { HotelSearch } from '../endpoints/hotel/search'
import { GetTrainList, SearchTransferTrains } from '../endpoints/train/search'
import { $request } from '../request'
import { GetSettings, isBusinessBooking } from '../settings'
import { $Sensors } from '../analytics/sensors'

/** The endpoint of each list. */
const searchEndpoints = {
  flightList: GetFlightListV2,
  trainList: GetTrainList,
  transferTrainList: SearchTransferTrains,
  hotelList: HotelSearch,
}

export type SearchList = keyof typeof searchEndpoints
export type Answer<List extends SearchList> = ReturnType<NonNullable<typeof searchEndpoints[List]['types']>>

interface SearchEntry<List extends SearchList> {
  searchParams: object
  /** Prices hang on it. */
  asker?: string
  /** The whole reply; an empty list when nothing is held. */
  searchResult: Answer<List> | []
  loading: boolean
  /** When the result came; 0 without one. */
  timestamp: number
  /** ms that a result is held; without it, until the next search */
  expiration?: number
  /** Counts the searches; only the latest leaves a result. */
  fetches: number
}

const nothing = () => ({ searchResult: [] as [], timestamp: 0 })
const entry = (expiration?: number) => ({ ...nothing(), searchParams: {}, loading: false, fetches: 0, expiration })

/** Whoever searches, and what for: his enterprise, on business or privately. */
export const searcher = () => `${GetSettings().MemberInfo?.MemberId} ${Number(isBusinessBooking())}`

/** Search results that a form prefetches for its list page. */
export const useSearchStore = defineStore('search', {
  state: () => ({
    modules: {
      flightList: entry(15_000),
      trainList: entry(15_000),
      transferTrainList: entry(15_000),
      hotelList: entry(),
    } as { [List in SearchList]: SearchEntry<List> },
  }),

  actions: {
    /** Fields that are not given keep their earlier values. */
    SET_SEARCH_PARAMS({ module, params }: { module: SearchList, params: object }) {
      const entry = this.modules[module]
      if (entry) Object.assign(entry.searchParams, params)
    },

    SET_SEARCH_RESULT<List extends SearchList>({ module, result }: { module: List, result: Answer<List> }) {
      const entry = this.modules[module]
      if (!entry) return
      const timestamp = stamp()
      Object.assign(entry, { searchResult: result, timestamp })
      const expire = () => entry.timestamp === timestamp && Object.assign(entry, nothing())
      if (entry.expiration) setTimeout(expire, entry.expiration)
    },

    /** Its form has gone; what is still on its way leaves nothing either. */
    forget(module: SearchList) {
      const entry = this.modules[module]
      Object.assign(entry, nothing(), { loading: false, fetches: entry.fetches + 1 })
    },

    /** Hands back its own outcome: the reply of any code, or how `$request` failed without one. */
    async fetchData<List extends SearchList>(module: List): Promise<Answer<List> | null | undefined> {
      const entry = this.modules[module]
      if (!entry) return void console.warn('模块 ', module, ' 不存在或 API 未定义')
      const fetch = entry.fetches + 1
      Object.assign(entry, nothing(), { fetches: fetch, loading: true, asker: searcher() })

      const apiName = searchEndpoints[module] as Endpoint
      const track = $Sensors.requestTrackCurry()
      let result: Envelope | undefined
      let outcome: unknown
      try {
        // The list page calls the same address; the two searches must not abort each other.
        outcome = result = await $request({ apiName, params: entry.searchParams, config: { notNeedAbort: true } })
        track(module, apiName)
      }
      catch (refusal) {
        outcome = refusal
        // Keeps the refusal, so that the list page can show its message.
        if ((refusal as Envelope | null)?.Code === '2000') result = refusal as Envelope
        else if (refusal !== undefined) console.warn(module, ' 查询失败:', refusal)
      }
      if (fetch === entry.fetches) {
        if (result) this.SET_SEARCH_RESULT({ module, result: result as Answer<List> })
        entry.loading = false
      }
      return outcome as Answer<List> | null | undefined
    },
  },
})
