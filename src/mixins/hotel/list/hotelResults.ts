import { computed, shallowRef } from 'vue'
import { currentPage, onReachBottom, onUnload, usePage } from '@/kit/page'
import { HotelSearch } from '@/common/endpoints/hotel/search'
import { Toast } from '@/common/feedback'
import type { HotelRow, HotelSearchParams } from '@/common/hotel/types'
import { pagedList } from '@/common/pagedList'
import { $request } from '@/common/request'
import { type HotelPage, hotelPageOf } from './hotelPage'

export const pageSize = 10

/** Where the results of the two older lists differ. */
const generations = {
  1: { loadsSecondPage: false, hasCardsInEverySearch: false, toastsRefusal: true },
  2: { loadsSecondPage: true, hasCardsInEverySearch: true, toastsRefusal: false },
}
export type Generation = keyof typeof generations

/** The hotels that a search finds, page by page, and the blocks in which the older lists show them. */
export function hotelResultsMixin(generation: Generation) {
  const page = usePage()
  const { loadsSecondPage, hasCardsInEverySearch, toastsRefusal } = generations[generation]
  const asked = shallowRef<HotelSearchParams>()
  let searchCount = 0

  /** A hotel was asked for by name: it stands alone, and the others are its neighbours. */
  const isSingle = computed(() => !!asked.value?.FilterList[0]?.startsWith('1_'))
  const isCard = ({ IsRecommend, IsCurrent }: HotelRow) => !!IsRecommend && (isSingle.value ? !IsCurrent : hasCardsInEverySearch)

  const list = pagedList<HotelRow, HotelPage>('HotelId', async (Index) => {
    const params = { GetTimes: ++searchCount, ...asked.value!, Page: { Index, Size: pageSize } }
    const found = await hotelPageOf(params, $request({ apiName: HotelSearch, params }))
    // Only the first page has cards.
    return Index > 1 ? { ...found, rows: found.rows.filter(row => !isCard(row)) } : found
  })
  onUnload(list.clear)

  async function search(params: HotelSearchParams) {
    asked.value = params
    list.clear()
    await list.reload()
    if (asked.value !== params || !list.pageIndex) return
    const { count, isRefused, message } = list.answer!
    if (currentPage() === page && list.rows.length) Toast(`${count}家酒店`)
    if (isRefused && toastsRefusal) Toast(message)
    if (loadsSecondPage && !isSingle.value) await list.next()
  }

  const loadMore = async () => list.pageIndex ? list.next() : undefined
  onReachBottom(loadMore)

  const originalHotelList = computed(() => list.rows.filter(row => !isCard(row)))
  const isSearching = computed(() => !asked.value || (list.status === 'loading' && !list.pageIndex))

  return {
    list,
    search,
    loadMore,
    isSingle,
    isCard,
    isSearching,
    /** No reply came. */
    hasFailed: computed(() => !isSearching.value && !list.pageIndex),
    /** No more of the wanted hotels will come, so the conditions are offered for removal. */
    isComplete: computed(() => list.pageIndex > 0 && (isSingle.value || list.status === 'noMore')),
    originalHotelList,
    recommendList: computed(() => list.rows.filter(isCard)),
    hotelList: computed(() => originalHotelList.value.filter(({ IsCurrent }) => IsCurrent || !isSingle.value)),
    recommendHotelList: computed(() => isSingle.value ? originalHotelList.value.filter(({ IsCurrent }) => !IsCurrent) : []),
  }
}
