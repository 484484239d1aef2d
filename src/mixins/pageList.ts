import { ref } from 'vue'
import { onReachBottom } from '@/kit/page'
import { Loading } from '@/common/feedback'
import { pagedList } from '@/common/pagedList'
import { refusalText } from '@/common/refusals'
import { loadingMixin } from './pageRequests'

/** The list that a page is about; it goes on when the user comes to its end. */
export function pageListMixin<Row, More = unknown>(fetchPage: Parameters<typeof pagedList<Row, More>>[0]) {
  const { hideLoading } = loadingMixin()
  const list = pagedList<Row, More>(async (index) => {
    // With rows the page can be used meanwhile, and may be showing a message.
    if (list.rows.length) return fetchPage(index)
    Loading()
    const page = await fetchPage(index)
    hideLoading()
    return page
  })
  /** Why there are no rows; over rows a message tells what went wrong. */
  const msg = ref<string>()

  const telling = (load: () => Promise<void>) => async () => {
    try {
      await load()
    }
    catch (error) {
      if (list.rows.length) throw error
      hideLoading()
      msg.value = refusalText(error)
    }
  }
  const next = telling(list.next)
  onReachBottom(next)

  return { list, msg, next, reload: telling(list.reload) }
}
