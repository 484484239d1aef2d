import { computed } from 'vue'
import { onEvent } from '@/kit/events'
import { onReachBottom } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { HotelRow, HotelSearchParams } from '@/common/hotel/types'
import { pagedList } from '@/common/pagedList'
import { productTypeConfig } from '@/common/products'
import type { HotelPage } from '@/mixins/hotel/list/hotelPage'
import { prefetchedHotels, searchHotels } from './searchHotels'

/** The hotels that a search finds, page by page. `isSingle`: one was asked for by name, and the others are its neighbours. */
export function foundHotels(isSingle: () => boolean) {
  let asked: HotelSearchParams
  let isOpening = true
  const list = pagedList<HotelRow, HotelPage>('HotelId', async (Index) => {
    const params = { ...asked, Page: { ...asked.Page!, Index } }
    const known = isOpening ? prefetchedHotels(params) : undefined
    isOpening = false
    return searchHotels(params, await known)
  })
  onReachBottom(list.next)

  /** The rows of the search before stay until this one has ended. */
  async function search(params: HotelSearchParams) {
    asked = params
    try {
      await list.reload()
    }
    catch (error) {
      list.rows = []
      throw error
    }
  }

  onEvent('oftenUsedAdded', ({ productType, mainKey }) => {
    if (productType !== productTypeConfig.hotel) return
    for (const row of list.rows) row.IsUsuallyUsed ||= isSameId(row.HotelId, mainKey)
  })

  const isSearching = computed(() => list.status === 'loading' && !list.rows.length)

  return {
    list,
    search,
    hotelList: computed(() => isSingle() ? list.rows.filter(({ IsCurrent }) => IsCurrent) : list.rows),
    recommendHotelList: computed(() => isSingle() ? list.rows.filter(({ IsCurrent }) => !IsCurrent) : []),
    isSearching,
    hasFailed: computed(() => list.isEmpty ? !!list.answer!.isRefused : list.status === 'more' && !list.rows.length),
    isComplete: computed(() => !isSearching.value && (isSingle() || list.status === 'noMore')),
  }
}
