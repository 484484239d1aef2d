import { computed, reactive, shallowRef, toRefs } from 'vue'
import { failureText } from './refusals'

export type ListStatus = 'more' | 'loading' | 'noMore'

/** The default footer texts of a list. */
export const footerTexts = { contentdown: '上拉显示更多', contentrefresh: '正在加载...', contentnomore: '没有更多数据了' }

interface Page<Row> {
  rows: Row[]
  isLast: boolean
  /** How many rows all pages have together. */
  total?: number
}

/** What was chosen from such a list, as it stands there now. What has left the list since is left out. */
export async function listedNow<Row>(fetchPage: (index: number) => Promise<Page<Row>>, chosen: Partial<Row>[], key: keyof Row) {
  const found = new Map<string, Row>()
  const keyOf = (one: Partial<Row>) => String(one[key])
  for (let index = 1, isLast = false; !isLast && chosen.some(one => !found.has(keyOf(one))); index++) {
    const page = await fetchPage(index)
    for (const row of page.rows) found.set(keyOf(row), row)
    isLast = page.isLast
  }
  return chosen.flatMap(one => found.get(keyOf(one)) ?? [])
}

/** What tells the rows of a list apart: a field, or what is made of several. */
export type RowKey<Row> = keyof Row | ((row: Row) => unknown)

/**
 * A list that arrives page by page. Only the newest answer counts, and a page counts when it has arrived: one that
 * failed is asked for again by the next `next()`. Why it failed stays readable until then, and goes on to the caller.
 */
export function pagedList<Row, More = unknown>(key: RowKey<Row>, fetchPage: (index: number) => Promise<Page<Row> & More>) {
  const state: { rows: Row[], status: ListStatus, pageIndex: number, failure?: string }
    = reactive({ rows: [], status: 'more', pageIndex: 0, failure: undefined })
  const answer = shallowRef<Page<Row> & More>()
  let latest = 0
  /** The pages that did not come. */
  let failed: [first: number, last?: number] | undefined
  function keyOf(row: Row): unknown {
    const value: unknown = typeof key === 'function' ? key(row) : row[key]
    // One page may write ids as numbers, the next as texts. What has no record yet may have the id 0.
    return typeof value === 'number' || value === '0' ? String(Number(value) || '') : value
  }

  /** The rows with what newer ones say of the same records. What has come or gone since is left to the whole list. */
  function renewed(newer: Row[]) {
    const now = new Map<unknown, Row>(newer.map(row => [keyOf(row) || row, row]))
    return state.rows.map(row => now.get(keyOf(row)) ?? row)
  }

  /** What has come, or was changed, since the last page has moved some of its rows on to this one. */
  function withoutKnown(newer: Row[], rows: Row[]) {
    const known = new Set(rows.map(keyOf).filter(Boolean))
    return newer.filter(row => !known.has(keyOf(row)))
  }

  async function load(first: number, last = first, inView = first) {
    const run = ++latest
    const rows = first > 1 ? [...state.rows] : []
    const renew = (page: Page<Row>) => run === latest && (state.rows = renewed(page.rows))
    try {
      if (inView > first) renew(await fetchPage(inView))
      if (run !== latest) return
      let index = first
      let page = await fetchPage(index)
      const knownCount = page.rows.length - withoutKnown(page.rows, rows).length
      // An empty page may name no total.
      const total = page.total ?? (page.rows.length ? undefined : 0)
      // Not as many are new: others have left the list or moved down it, and the next ones up to pages that were loaded before.
      if (run === latest && first > 1 && knownCount > total! - answer.value!.total!) {
        rows.length = 0
        page = await fetchPage(index = 1)
      }
      while (run === latest) {
        rows.push(...withoutKnown(page.rows, rows))
        if (page.isLast || index === last) break
        renew(page)
        page = await fetchPage(++index)
      }
      if (run !== latest) return
      answer.value = page
      failed = undefined
      Object.assign(state, { rows, pageIndex: index, status: page.isLast ? 'noMore' : 'more', failure: undefined })
    }
    catch (error) {
      if (run !== latest) return
      failed = [first, last]
      Object.assign(state, { status: 'more', failure: failureText(error) })
      throw error
    }
  }

  function wait(...pages: Parameters<typeof load>) {
    state.status = 'loading'
    return load(...pages)
  }

  return reactive({
    ...toRefs(state),
    /** The last page received, with the other fields of its reply. */
    answer,
    /** Loading has finished and there are no rows. */
    isEmpty: computed(() => state.status === 'noMore' && !state.rows.length),
    /** Asks for the first page again; the rows stay until it comes. */
    reload: () => wait(1),
    /** After a deletion: what is gone could still be chosen, or deleted again, until the new list has come. */
    reloadWithout(isGone: (row: Row) => boolean) {
      state.rows = state.rows.filter(row => !isGone(row))
      return wait(1)
    },
    /**
     * Asks again for all that has been loaded, and first for what is in view, so far (0 to 1) down the list. Each row is renewed with
     * its page; which rows there are stands until the last has come, and so does "no more".
     */
    refresh(inView = 0) {
      const last = Math.max(state.pageIndex, 1)
      return (state.status === 'noMore' ? load : wait)(1, last, Math.ceil(inView * last) || 1)
    },
    /** Loads the next page, or what failed, one request at a time. */
    next: async () => state.status === 'more' ? wait(...failed ?? [state.pageIndex + 1]) : undefined,
    /** For a new search: drops the rows, and ignores late replies to the old search. */
    clear() {
      latest++
      failed = undefined
      Object.assign(state, { rows: [], status: 'more', pageIndex: 0, failure: undefined })
    },
  })
}
