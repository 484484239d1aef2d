import { onUnload } from '@/kit/page'
import type { Answer, SearchList } from '@/common/store/search'
import { prefetched, searchNow } from '@/mixins/search/prefetched'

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

/** `ask` gives every reply, `askedAhead` the one that is held already. */
export function searchSource<Reply>(
  ask: (params: object) => Promise<Reply | null | undefined>,
  askedAhead: (params: object) => Promise<Reply | undefined> = async () => undefined,
): SearchSource<Reply> {
  let latest = 0
  onUnload(() => latest++)
  async function whenNewest<Value>(found: Promise<Value>, go: (value: Value) => unknown) {
    const search = ++latest
    const value = await found
    if (search === latest) await go(value)
  }

  return {
    search: (params, show) => whenNewest(ask(params), reply => show(reply ?? undefined)),
    start: (params, show, search) => whenNewest(askedAhead(params), held => held ? show(held) : search()),
  }
}

/** Searches through the store, into which the search form asks ahead. */
export function storeSearch<Module extends SearchList>(module: Module) {
  return searchSource<Answer<Module>>(
    params => searchNow(module, params),
    params => prefetched(module, heldParams => isSameSearch(heldParams, params)),
  )
}
