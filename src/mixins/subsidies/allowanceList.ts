import { computed, reactive, toRefs } from 'vue'
import { asLeft, draft } from '@/kit/draft'
import { onReachBottom } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { AllowanceRecord } from '@/common/endpoints/bills/costs'
import { followChanges } from '@/common/orderNews'
import { pagedList } from '@/common/pagedList'
import { shownSettings } from '@/common/settings'
import { sumYuan } from '@/common/utils/money'
import { createCostFrom, type WantedAllowances } from '@/mixins/accountBook/allowanceHandOver'
import { memberAnswer } from '@/mixins/common/memberAnswer'
import { getEnterpriseConfigs } from '@/mixins/home/enterprise'
import { listLoader } from '@/mixins/lists/pageList'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'

export const pageSize = 10
export const costTabs = [{ label: '未生成费用' }, { label: '已生成费用' }]

export interface AllowanceSource<Row> {
  /** One of `costSourceTypes`. */
  type: number
  fetchPage(index: number, isGenerateExpenses: number): Promise<{ rows: Row[], total: number }>
  /** Records of two trips cannot be marked together; one without a trip always fits. */
  tripOf(row: Row): string | number | undefined
  /** What has no amount yet cannot be marked at all. */
  isFinished?(row: Row): boolean
}

/** A list of subsidy or mileage records, which are marked for a new cost, or for the cost editor that opened it. */
export function allowanceListMixin<Row extends AllowanceRecord>(source: AllowanceSource<Row>) {
  const { type, fetchPage, tripOf, isFinished = () => true } = source
  const { current: request, answer } = takeAskedRow<AllowanceRecord[], WantedAllowances>()
  const kept = draft('marks', (): AllowanceRecord['id'][] => [...state.ids, ...awaited])()
  const isPicker = !!request
  const state = reactive({ ...toRefs(asLeft({ tab: 0, isSelecting: isPicker })), ids: [] as AllowanceRecord['id'][] })
  /** To be marked when their page arrives. */
  const awaited = new Set((kept ?? request?.idList)?.map(String))

  /** An amount may have been changed, or a record have become a cost. */
  const follow = followChanges(() => refresh())
  const list = pagedList<Row>('id', async (index) => {
    const fetch = () => fetchPage(index, state.tab)
    const { rows, total } = await (index > 1 ? fetch() : follow(fetch))
    return { rows, total, isLast: index * pageSize >= total }
  })

  const load = listLoader()
  const isMarked = ({ id }: Row) => state.ids.some(marked => isSameId(marked, id))
  const selected = computed(() => list.rows.filter(isMarked))
  /** A saved cost keeps its records, and with them its trip. */
  const savedNo = request?.costId && request.travelBillNo
  const currentNo = computed(() => savedNo || selected.value.map(tripOf).find(Boolean))
  const fits = (row: Row) => isFinished(row) && (!currentNo.value || !tripOf(row) || tripOf(row) === currentNo.value)

  function toggle(row: Row) {
    if (isMarked(row)) state.ids = state.ids.filter(id => !isSameId(id, row.id))
    else if (fits(row)) state.ids.push(row.id)
  }

  /** The marks stay on what is still listed. Gives whether all awaited records have come. */
  function markAwaited() {
    for (const id of state.ids) awaited.add(String(id))
    state.ids = []
    for (const row of list.rows) if (awaited.delete(String(row.id))) toggle(row)
    return !awaited.size
  }

  /** The next page, or all again that could not be refreshed, and as many more as it takes to find the awaited records. */
  async function loadMore() {
    while (list.status === 'more') {
      if (!await load(list, list.next) || markAwaited()) return
    }
  }

  /** What is there stays until its new state has come. */
  async function refresh() {
    if (await load(list, list.refresh) && !markAwaited()) return loadMore()
  }
  onReachBottom(loadMore)

  function setSelecting(isSelecting: boolean) {
    awaited.clear()
    Object.assign(state, { isSelecting, ids: [] })
  }

  const { choose } = chooseMixin<Row[]>(answer)

  return {
    ...toRefs(state),
    list,
    isPicker,
    /** Costs can be made here: the enterprise uses expense bills. */
    hasTabs: computed(() => !isPicker && !!shownSettings.value.needTravelBill),
    modules: memberAnswer(getEnterpriseConfigs, () => !isPicker),
    selected,
    totalAmount: computed(() => sumYuan(...selected.value.map(row => row.travelSubsidyAmount || row.allowanceAmount))),
    isMarked,
    fits,
    toggle,
    loadMore,
    refresh,
    setSelecting,
    changeTab(tab: number) {
      state.tab = tab
      setSelecting(false)
      list.clear()
      return loadMore()
    },
    createCost: () => createCostFrom(type, selected.value),
    /** The editor takes the answer for the whole, so it waits until the editor's own records are among the marks. */
    async confirmChoice() {
      if (awaited.size) await loadMore()
      if (!awaited.size || list.status === 'noMore') choose(selected.value)
    },
  }
}
