import { computed, reactive, shallowRef, toRefs } from 'vue'
import { failureText } from './refusals'

export type ListStatus = 'more' | 'loading' | 'noMore'

/** The default footer texts of a list. */
export const footerTexts = { contentdown: '上拉显示更多', contentrefresh: '正在加载...', contentnomore: '没有更多数据了' }

interface Page<Row> {
  rows: Row[]
  isLast: boolean
}

/**
 * A list that arrives page by page. Only the newest answer counts, and a page counts when it has arrived: one that
 * failed is asked for again by the next `next()`. Why it failed stays readable until then, and goes on to the caller.
 */
export function pagedList<Row, More = unknown>(fetchPage: (index: number) => Promise<Page<Row> & More>) {
  const state: { rows: Row[], status: ListStatus, pageIndex: number, failure?: string }
    = reactive({ rows: [], status: 'more', pageIndex: 0, failure: undefined })
  const answer = shallowRef<Page<Row> & More>()
  let latest = 0
  let failedIndex = 0

  async function load(index: number) {
    const run = ++latest
    state.status = 'loading'
    try {
      const page = await fetchPage(index)
      if (run !== latest) return
      const { rows, isLast } = answer.value = page
      state.rows = [...(index > 1 ? state.rows : []), ...rows]
      state.pageIndex = index
      failedIndex = 0
      Object.assign(state, { status: isLast ? 'noMore' : 'more', failure: undefined })
    }
    catch (error) {
      if (run !== latest) return
      failedIndex = index
      Object.assign(state, { status: 'more', failure: failureText(error) })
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
    /** Loads the next page, or the one that failed, one request at a time. */
    next: async () => state.status === 'more' ? load(failedIndex || state.pageIndex + 1) : undefined,
    /** For a new search: drops the rows, and ignores late replies to the old search. */
    clear() {
      latest++
      failedIndex = 0
      Object.assign(state, { rows: [], status: 'more', pageIndex: 0, failure: undefined })
    },
  })
}
