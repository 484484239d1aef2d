import { computed, reactive, toRefs } from 'vue'

export type ListStatus = 'more' | 'loading' | 'noMore'

interface Page<Row> {
  rows: Row[]
  isLast: boolean
}

/**
 * A list that arrives page by page. Only the newest answer counts, and a page counts when it has arrived: one that
 * failed is asked for again by the next `next()`. Its failure goes on to the caller.
 */
export function pagedList<Row>(fetchPage: (index: number) => Promise<Page<Row>>) {
  const state: { rows: Row[], status: ListStatus, pageIndex: number } = reactive({ rows: [], status: 'more', pageIndex: 0 })
  let latest = 0

  async function load(index: number) {
    const run = ++latest
    state.status = 'loading'
    try {
      const { rows, isLast } = await fetchPage(index)
      if (run !== latest) return
      state.rows = [...(index > 1 ? state.rows : []), ...rows]
      state.pageIndex = index
      state.status = isLast ? 'noMore' : 'more'
    }
    catch (error) {
      if (run !== latest) return
      state.status = 'more'
      throw error
    }
  }

  return reactive({
    ...toRefs(state),
    /** Everything has arrived, and it is nothing. */
    isEmpty: computed(() => state.status === 'noMore' && !state.rows.length),
    /** Asks for the first page again; the rows stay until it comes. */
    reload: () => load(1),
    /** The further page, one at a time. */
    next: async () => state.status === 'more' ? load(state.pageIndex + 1) : undefined,
    /** For a new search: no row of the old one stays, no late answer of it comes through. */
    clear() {
      latest++
      Object.assign(state, { rows: [], status: 'more', pageIndex: 0 })
    },
  })
}
