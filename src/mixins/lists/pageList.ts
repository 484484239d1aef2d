import { covering } from '@/kit/cover'
import { onEvent } from '@/kit/events'
import { currentPage, onReachBottom, type OpenPage, usePage } from '@/kit/page'
import { followChanges } from '@/common/orderNews'
import { pagedList, type RowKey } from '@/common/pagedList'
import { tellRefusal } from '@/common/refusals'

/**
 * For the lists that a page shows: runs a load, and gives whether it came. While there are no rows, `ListEnd` or
 * `LoadFailed` says why not; else a toast does, unless another page lies above.
 */
export function listLoader() {
  const page = usePage()
  return async (list: { rows: unknown[] }, load: () => Promise<void>) => {
    try {
      await load()
      return true
    }
    catch (error) {
      if (list.rows.length && currentPage() === page) tellRefusal(error)
      return false
    }
  }
}

/** How far down the page the middle of the screen is, from 0 to 1. */
function placeOf({ scroller }: OpenPage) {
  return scroller?.scrollTop ? (scroller.scrollTop + scroller.clientHeight / 2) / scroller.scrollHeight : 0
}

/**
 * A page's main list; it loads more when the user scrolls to its end, and again what he has changed since when the page
 * shows, or what he may have changed on it when the reply was lost. A quiet one never shows the overlay.
 */
export function pageListMixin<Row, More = unknown>(
  key: RowKey<Row>,
  fetchPage: Parameters<typeof pagedList<Row, More>>[1],
  { isQuiet = false } = {},
) {
  const page = usePage()
  const load = listLoader()
  const refresh = () => load(list, () => list.refresh(placeOf(page)))
  const follow = followChanges(refresh)
  const list = pagedList<Row, More>(key, (index) => {
    const fetch = () => index > 1 ? fetchPage(index) : follow(() => fetchPage(index))
    // No overlay over what is there, which stays usable, nor over another page.
    const isEmptied = !list.rows.length && !!list.answer?.rows.length
    if (isQuiet || (list.pageIndex && !isEmptied) || currentPage() !== page) return fetch()
    return covering(fetch)
  })
  onEvent('commandFailed', () => currentPage() === page && list.rows.length ? refresh() : undefined)
  const next = () => load(list, list.next)
  onReachBottom(next)

  const reloadWithout = (isGone: (row: Row) => boolean) => load(list, () => list.reloadWithout(isGone))

  return { list, next, reload: () => load(list, list.reload), reloadWithout, refresh }
}
