import { onUnload } from '@/kit/page'
import { type Answer, type SearchList, useSearchStore } from '@/common/store/search'
import { prefetched } from '@/mixins/search/prefetched'

/** Where a list gets its replies. `show` hears only the newest search: its reply, a refusal, or nothing when none came. */
export interface SearchSource<Reply> {
  search(params: object, show: (reply?: Reply) => void): Promise<void>
  /** The page's first result: one that was asked for ahead, else that of `search`. */
  start(params: object, show: (reply?: Reply) => void, search: () => Promise<void>): Promise<void>
}

const meaningOf = (value: unknown) => String(Array.isArray(value) ? value.filter(entry => entry !== '不限') : value || '')

/** Fields that are not held count as equal. */
export const isSameSearch = (held: object, params: object) => Object.entries(params).every(([field, value]) =>
  field === 'RequestId' || !(field in held) || meaningOf(held[field as keyof typeof held]) === meaningOf(value))

/** Searches through the store, into which the search form asks ahead. */
export function storeSearch<Module extends SearchList>(module: Module): SearchSource<Answer<Module>> {
  const store = useSearchStore()
  let latest = 0
  onUnload(() => latest++)

  return {
    async search(params, show) {
      const search = ++latest
      store.SET_SEARCH_PARAMS({ module, params: JSON.parse(JSON.stringify(params)) })
      const reply = await store.fetchData(module)
      if (search === latest) show(reply ?? undefined)
    },

    async start(params, show, search) {
      const start = ++latest
      const held = await prefetched(module, heldParams => isSameSearch(heldParams, params))
      if (start === latest) return held ? show(held) : search()
    },
  }
}
