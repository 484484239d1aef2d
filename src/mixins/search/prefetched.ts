import { toRaw, watch } from 'vue'
import { type Answer, searcher, type SearchList, useSearchStore } from '@/common/store/search'

/** How long, in ms, to wait for a prefetched reply before searching again. */
const patience = 5000

/** The reply that a search form has asked for ahead, if it was for the same search. It serves once: who searches again wants a new one. */
export async function prefetched<List extends SearchList>(list: List, isSameSearch: (params: object) => boolean) {
  const entry = useSearchStore().modules[list]
  if (entry.asker !== searcher() || !isSameSearch(entry.searchParams)) return undefined
  if (entry.loading) {
    await new Promise<unknown>((resolve) => {
      watch(() => entry.loading, resolve, { once: true })
      setTimeout(resolve, patience)
    })
  }
  const { searchParams, searchResult } = entry
  if (Array.isArray(searchResult) || !isSameSearch(searchParams)) return undefined
  entry.searchResult = []
  return toRaw(searchResult) as Answer<List>
}

/** A list's own search. No other list shows its reply. */
export async function searchNow<List extends SearchList>(list: List, params: object) {
  const store = useSearchStore()
  store.SET_SEARCH_PARAMS({ module: list, params: JSON.parse(JSON.stringify(params)) })
  const reply = await store.fetchData(list)
  const entry = store.modules[list]
  if (toRaw(entry.searchResult) === reply) entry.searchResult = []
  return reply
}
