import { ref } from 'vue'
import { emitEvent, onEvent } from '@/kit/events'
import { currentPage, navigateBack, navigateTo, onLoad, onShow, type OpenPage, type PageAddress, pages, usePage } from '@/kit/page'
import type { QueryValues } from '@/kit/query'
import { askedRow, chosenFor } from '@/common/askedRow'
import type { RowKey } from '@/common/pagedList'
import { pageListMixin } from '@/mixins/lists/pageList'
import type { PickedItem } from './department'

export { askedRow, chosenFor }

declare module '@/kit/events' {
  interface PageEvents {
    /** Who had asked. */
    answered: OpenPage
  }
}

/**
 * Hears what another page answers for a row once this one shows, though the answer comes late; with `isAtOnce` while it is still
 * covered.
 */
export function onAnswer<Answer>(row: string, take: (answer: Answer) => unknown, { isAtOnce = false } = {}) {
  const page = usePage()
  const hear = chosenFor<Answer>(row).onGiven(take)
  onEvent('answered', opener => void (opener === page && (isAtOnce || currentPage() === page) && hear()))
}

/** A row that is filled on a page of its own. Gives the function that opens the page, with what stands there now. */
export function pickerPage<Answer = PickedItem, Current = Answer>(
  address: PageAddress,
  row: string,
  take: (answer: Answer) => unknown,
  options?: { isAtOnce: boolean },
) {
  onAnswer(row, take, options)
  return (current?: Current, query?: QueryValues) =>
    askedRow.give({ row, current }, () => navigateTo(address, query))
}

/** On that page: what to tick, and how the choice goes back. */
export function takeAskedRow<Answer = PickedItem, Current = Answer>() {
  const { row, current } = askedRow.take() ?? {}
  const opener = pages[pages.indexOf(usePage()) - 1]
  function answer(answer: Answer) {
    if (!row || !opener || !pages.includes(opener)) return
    chosenFor<Answer>(row).give(answer, opener)
    emitEvent('answered', opener)
  }
  return { isAsked: !!row, current: current as Current | undefined, answer }
}

/** A page on which one thing is chosen: it is handed over and the page goes back, once, however often it is tapped. */
export function chooseMixin<Row>(handOver: (row: Row) => void) {
  const page = usePage()
  function choose(row: Row) {
    if (currentPage() !== page) return
    handOver(row)
    navigateBack()
  }
  return { choose }
}

export interface Picker<Row, More = unknown> {
  key: RowKey<Row>
  fetchPage(keyword: string, index: number): Promise<{ rows: Row[], isLast: boolean } & More>
  handOver(row: Row): void
  /** The list may change while another page covers it. */
  reloadsOnShow?: boolean
}

/** The same, with the list that the service offers and its search. */
export function pickerMixin<Row, More = unknown>({ key, fetchPage, handOver, reloadsOnShow }: Picker<Row, More>) {
  const keyword = ref('')
  const paging = pageListMixin<Row, More>(key, index => fetchPage(keyword.value, index))
  if (reloadsOnShow) onShow(paging.refresh)
  else onLoad(paging.reload)

  function search(text: string) {
    keyword.value = text
    paging.list.clear()
    return paging.reload()
  }

  return { ...paging, ...chooseMixin(handOver), keyword, search }
}
