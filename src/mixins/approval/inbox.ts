import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { emitEvent, onEvent } from '@/kit/events'
import { currentPage, navigateTo, onLoad, onPullDownRefresh, onReachBottom, onShow, scrollPageTo, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { type Envelope, noRows } from '@/common/endpoint'
import { type ApprovalItem, GetApproveOrderList } from '@/common/endpoints/approval/lists'
import { Toast } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { pagedList } from '@/common/pagedList'
import { $request } from '@/common/request'
import { listLoader } from '@/mixins/lists/pageList'
import type { Inbox } from './inboxes'
import { idOf, keyOf } from './items'
import { filterOf, offeredTypes, type TypeEntry, types } from './types'

const pageSize = 10

interface ListPart {
  index: number
  knownCount: number
  /** Where it ends in the service's list, and how long that is; both with what had been decided by then. */
  reached: number
  all: number
  emptyNote?: string
}

/** The orders and bills that wait for the member, that he has decided, or that were copied to him. */
export function inboxMixin(inbox: Inbox) {
  const page = usePage()
  const timers = pageTimers()
  const state = reactive({
    ...toRefs(asLeft({
      IsApproved: ['1', '2'].includes(page.query.IsApproved ?? '') ? Number(page.query.IsApproved) : 0,
      selectedType: types.all as TypeEntry,
    })),
    keyWords: '',
    /** A first page is on its way. */
    isLoading: true,
    hasReachedEnd: false,
  })

  /** Each decided row moves the rest of the service's list up by one, so the pages are counted from what is left. */
  let decidedCount = 0
  const list = pagedList<ApprovalItem, ListPart>(idOf, async (turn) => {
    if (turn === 1) return ask(1)
    const before = list.answer!
    const indexNow = () => Math.floor(Math.max(before.reached - decidedCount, 0) / pageSize) + 1
    let page = await ask(indexNow(), true)
    // Others decide and withdraw too.
    if (page.all < before.all) {
      decidedCount += before.all - page.all
      page = await ask(indexNow(), true)
    }
    // As many are there again as the page reaches back, or as have come on top. A further one has moved down, and others up in its stead.
    const reachesBack = before.reached - decidedCount - (page.index - 1) * pageSize
    if (page.knownCount > Math.max(reachesBack, 0) + page.all - before.all) {
      for (let index = page.index - 1; index > 0; index--) page.rows.unshift(...(await ask(index, true)).rows)
    }
    while (!page.rows.length && !page.isLast) page = await ask(page.index + 1, true)
    return page
  })

  async function ask(index: number, isFurther = false) {
    const decidedBefore = decidedCount
    const { IsApproved, keyWords: FilterStr, selectedType } = state
    const { Data, emptyNote } = await $request({
      apiName: GetApproveOrderList,
      params: { ...await inbox.params(), ...filterOf(selectedType), IsApproved, FilterStr, Page: { Index: index, Size: pageSize } },
    }).then(({ Data }) => ({ Data, emptyNote: undefined }), (refusal?: Envelope | null) => {
      if (refusal?.Code !== noRows) throw refusal
      return { Data: undefined, emptyNote: refusal.Msg }
    })
    const listed = Data?.OrderList ?? []
    const rows = isFurther ? listed.filter(row => indexOf(row) < 0) : listed
    const RowNums = Number(Data?.PageInfo?.RowNums ?? 0)
    return {
      rows,
      knownCount: listed.length - rows.length,
      isLast: !listed.length || RowNums <= index * pageSize,
      index,
      reached: index * pageSize + decidedBefore,
      all: RowNums + decidedBefore,
      emptyNote,
    }
  }
  const indexOf = (item: ApprovalItem): number => list.rows.findIndex(row => idOf(row) === idOf(item))

  const loadList = listLoader()
  async function load(fetchRows: () => Promise<void>) {
    await loadList(list, fetchRows)
    state.isLoading &&= list.status === 'loading'
  }

  /** Decisions that were sent since the rows came: the service's list has moved on without them. */
  let sent = 0
  onEvent('refreshTripList', () => {
    sent++
    if (currentPage() === page) void reload()
  })

  function reload() {
    sent = 0
    Object.assign(state, { isLoading: true, hasReachedEnd: false })
    scrollPageTo(0, 0, page)
    return load(list.reload)
  }

  /** Tab, filter and search combine; the rows of the old choice go at once. */
  function choose(choice: Partial<Pick<typeof state, 'IsApproved' | 'keyWords' | 'selectedType'>>) {
    Object.assign(state, choice)
    list.clear()
    return reload()
  }

  async function next() {
    if (list.status === 'more') await load(list.next)
  }

  const retry = () => list.rows.length ? next() : reload()

  /** A search or a refresh that was under way may have moved the row since. */
  let opened: ApprovalItem | undefined
  function open(item: ApprovalItem) {
    opened = item
    const { OrderSerialNo: orderNo, BookMemberId: MemberId, TravelBusinessId: BusinessId, EnterpriseId: enterpriseId } = item
    const orderPage = inbox.orderPages[keyOf(item)]
    const [billPage, queryOf] = inbox.billPages[keyOf(item)] ?? []
    Object.assign(globalData, { approvalIndex: indexOf(item), approvalState: false })
    // `isApproval` means "not his to decide" for an order, but "seen by an approver" for a bill.
    if (orderPage) {
      const ProductType = inbox.passesFilter ? state.selectedType.key : 0
      navigateTo(orderPage, { isApproval: state.IsApproved ? 1 : 0, ProductType, MemberId, orderNo, enterpriseId, BusinessId })
    }
    else if (billPage) navigateTo(billPage, { isApproval: 1, ...queryOf?.(item), enterpriseId })
    else Toast('此类单据暂不支持在这里查看')
  }

  const forgetOpenedRow = () => Object.assign(globalData, { approvalIndex: -1, approvalState: false })

  onLoad(() => {
    forgetOpenedRow()
    return reload()
  })

  onShow(async () => {
    if (inbox.showEvent) emitEvent(inbox.showEvent)
    if (!globalData.approvalState || !opened) return sent ? reload() : undefined
    forgetOpenedRow()
    // An earlier row's decision was answered late.
    if (sent > 1) return reload()
    sent = 0
    const index = indexOf(opened)
    if (index < 0) return
    // A page that is on its way would bring the row back.
    if (list.status === 'loading') return reload()
    list.rows.splice(index, 1)
    decidedCount++
    await next()
  })

  onPullDownRefresh(reload)

  onReachBottom(async () => {
    if (state.isLoading || !list.rows.length) return
    state.hasReachedEnd = list.status === 'noMore' || !inbox.endTexts[0]
    if (inbox.pause) timers.after(inbox.pause, () => void next())
    else await next()
  })

  return reactive({
    ...toRefs(state),
    list,
    tabs: ['待办事项', '已办事项', inbox.copiedTab].map(label => ({ label })),
    typeData: computed(() => offeredTypes(inbox.typeData)),
    itemMap: inbox.itemMap,
    footerTexts: computed(() => ({ contentrefresh: inbox.loadingText, contentnomore: inbox.endTexts[state.hasReachedEnd ? 1 : 0] })),
    choose,
    next,
    retry,
    open,
  })
}
export type InboxPage = ReturnType<typeof inboxMixin>
