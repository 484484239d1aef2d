import { computed, reactive, shallowRef, toRefs } from 'vue'

export type ListStatus = 'more' | 'loading' | 'noMore'

/** The default footer texts of a list. */
export const footerTexts = { contentdown: '上拉显示更多', contentrefresh: '正在加载...', contentnomore: '没有更多数据了' }

interface Page<Row> {
  rows: Row[]
  isLast: boolean
}

/**
 * A list that arrives page by page. Only the newest answer counts, and a page counts when it has arrived: one that
 * failed is asked for again by the next `next()`. Its failure goes on to the caller.
 */
export function pagedList<Row, More = unknown>(fetchPage: (index: number) => Promise<Page<Row> & More>) {
  const state: { rows: Row[], status: ListStatus, pageIndex: number } = reactive({ rows: [], status: 'more', pageIndex: 0 })
  const answer = shallowRef<Page<Row> & More>()
  let latest = 0

  async function load(index: number) {
    const run = ++latest
    state.status = 'loading'
    try {
      const page = await fetchPage(index)
      if (run !== latest) return
      const { rows, isLast } = answer.value = page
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
    /** The last page received, with the other fields of its reply. */
    answer,
    /** Loading has finished and there are no rows. */
    isEmpty: computed(() => state.status === 'noMore' && !state.rows.length),
    /** Asks for the first page again; the rows stay until it comes. */
    reload: () => load(1),
    /** Loads the next page, one request at a time. */
    next: async () => state.status === 'more' ? load(state.pageIndex + 1) : undefined,
    /** For a new search: drops the rows, and ignores late replies to the old search. */
    clear() {
      latest++
      Object.assign(state, { rows: [], status: 'more', pageIndex: 0 })
    },
  })
}
