import { ref } from 'vue'
import { currentPage, navigateBack, onLoad, onShow, usePage } from '@/kit/page'
import { pageListMixin } from '@/mixins/lists/pageList'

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
  fetchPage(keyword: string, index: number): Promise<{ rows: Row[], isLast: boolean } & More>
  handOver(row: Row): void
  /** The list may change while another page covers it. */
  reloadsOnShow?: boolean
}

/** The same, with the list that the service offers and its search. */
export function pickerMixin<Row, More = unknown>({ fetchPage, handOver, reloadsOnShow }: Picker<Row, More>) {
  const keyword = ref('')
  const paging = pageListMixin<Row, More>(index => fetchPage(keyword.value, index))
  if (reloadsOnShow) onShow(paging.refresh)
  else onLoad(paging.reload)

  function search(text: string) {
    keyword.value = text
    paging.list.clear()
    return paging.reload()
  }

  return { ...paging, ...chooseMixin(handOver), keyword, search }
}
