import { ref } from 'vue'
import { onReachBottom } from '@/kit/page'
import { Loading } from '@/common/feedback'
import { pagedList } from '@/common/pagedList'
import { refusalText } from '@/common/refusals'
import { loadingMixin } from '@/mixins/common/pageRequests'

/** A page's main list; it loads more when the user scrolls to its end. A quiet one never shows the overlay. */
export function pageListMixin<Row, More = unknown>(fetchPage: Parameters<typeof pagedList<Row, More>>[0], { isQuiet = false } = {}) {
  const { hideLoading } = loadingMixin()
  const list = pagedList<Row, More>(async (index) => {
    // No overlay once there are rows: the page stays usable, and may be showing a toast.
    if (isQuiet || list.rows.length) return fetchPage(index)
    Loading()
    const page = await fetchPage(index)
    hideLoading()
    return page
  })
  /** The error shown in place of an empty list; when there are rows, a toast shows it instead. */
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
