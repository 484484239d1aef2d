import { computed, reactive, toRefs } from 'vue'
import { scrollPageTo, usePage } from '@/kit/page'
import type { Endpoint } from '@/common/endpoint'
import type {
  Passenger,
  PassengerListParams,
  PassengerListReply,
  PassengerPage,
  PassengerRecord,
} from '@/common/endpoints/travellers/passengers'
import { Toast } from '@/common/feedback'
import { ask } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'
import { asOfNow } from './corrections'
import { personKey } from './person'
import { asRows, isList, isSameTraveller, refreshed } from './records'

type CommonParams = 'Name' | 'SelectPassengers' | 'Page' | 'GetTimes'

/** What the list asks of its page. */
interface TravellerSource {
  endpoint: Endpoint<PassengerListParams, PassengerListReply>
  params(): Omit<PassengerListParams, CommonParams>
  /** Rows that the service does not know; they follow the chosen ones. */
  ownRows?(): PassengerRecord[]
  /** For a list whose entries come in another form. */
  readRows?: typeof asRows
  /** A row as the page offers it. */
  offer?(row: PassengerRecord): PassengerRecord
}

const firstPage: PassengerPage = { Index: 1, Size: 10, PageCount: 0 }

/** Travellers page by page, the chosen ones first. The choice outlives pages and searches. */
export function travellerListMixin({ endpoint, params, ownRows, readRows = asRows, offer = row => row }: TravellerSource) {
  const page = usePage()
  const state = reactive({
    /** In the order of ticking. */
    selection: [] as PassengerRecord[],
    maxCount: 0,
    keyword: '',
    /** Undefined until the service has told. */
    IsExternalPersonBooking: undefined as boolean | undefined,
  })

  let requests = 0
  let pageInfo = firstPage
  let listed: PassengerRecord[] = []

  const paging = pageListMixin<PassengerRecord>(personKey, async (Index) => {
    const GetTimes = ++requests
    // Rows that are only asked for again stay in view.
    if (Index === 1 && !paging.list.rows.length) scrollPageTo(0, 0, page)
    const asked = state.selection.filter(({ Id, CustomerId }) => Id > 0 || CustomerId)
    const SelectPassengers = asked.map(({ Id, CustomerId }) => ({ PassengerId: Id, CustomerId }))
    const _asOf = asOfNow()
    const reply = await ask(endpoint, { ...params(), Name: state.keyword, SelectPassengers, Page: { ...pageInfo, Index }, GetTimes })
    if ((reply?.GetTimes || GetTimes) !== requests) throw undefined
    if (!isList(reply)) throw reply ?? null

    const { IsExternalPersonBooking = false, PageInfo = firstPage, SelectPassengerStuffList, PassengerStuffList } = reply.Data ?? {}
    state.IsExternalPersonBooking = IsExternalPersonBooking
    pageInfo = PageInfo
    const read = (entries?: Passenger[]) => readRows(entries).map(row => ({ ...row, _asOf }))
    const known = read(SelectPassengerStuffList)
    // Whoever was deleted meanwhile can be unticked.
    const gone = asked
      .filter(one => ![...known, ...read(PassengerStuffList)].some(row => isSameTraveller(one, row)))
      .map(one => ({ ...one, Message: '已不存在' }))
    const first = Index === 1 ? [...known.map(refreshChosen), ...gone, ...ownRows?.() ?? []] : []
    // Whoever was chosen when page 1 came stands there already.
    if (Index === 1) listed = first.filter(({ Id, CustomerId }) => Id || CustomerId)
    const rows = read(PassengerStuffList).filter(row => !listed.some(other => isSameTraveller(row, other)))
    listed = [...listed, ...rows]
    // Some may have been ticked since the request.
    return { rows: [...first, ...rows.map(refreshChosen).map(offer)], isLast: Index >= (PageInfo.PageNums ?? 0) }
  })

  const chosenAs = (row: PassengerRecord) => state.selection.find(chosen => isSameTraveller(chosen, row))

  function refreshChosen(row: PassengerRecord) {
    state.selection = state.selection.map(chosen => isSameTraveller(chosen, row) ? refreshed(chosen, row) : chosen)
    const { IdentityIndex } = chosenAs(row) ?? row
    return { ...row, IdentityIndex }
  }

  function restart() {
    paging.list.clear()
    return paging.reload()
  }

  function search(text: string) {
    const keyword = text.trim() && text
    if (keyword === state.keyword) return
    state.keyword = keyword
    return restart()
  }

  function toggle(row: PassengerRecord) {
    const chosen = chosenAs(row)
    if (chosen) state.selection = state.selection.filter(other => other !== chosen)
    else if (state.selection.length < state.maxCount) state.selection.push({ ...row })
    else Toast(`最多选择${state.maxCount}人`)
  }

  const internalCount = computed(() => state.selection.filter(({ CustomerId }) => CustomerId).length)

  return { ...toRefs(state), ...paging, internalCount, chosenAs, restart, search, toggle }
}
