import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { navigateTo, onLoad, onShow, scrollPageTo } from '@/kit/page'
import { asTime, currentTime } from '@/common/calendar/date'
import { GetSystemTime } from '@/common/endpoints/app/config'
import { GetInvoiceOrderList, invoiceTypes } from '@/common/endpoints/invoices/invoices'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { $request, ask, GetResultState } from '@/common/request'
import { shownSettings } from '@/common/settings'
import { sumYuan } from '@/common/utils/money'
import { ordersOnPaper } from '@/mixins/invoices/handOver'
import { unlessNoRows } from '@/mixins/invoices/paper'
import { pageListMixin } from '@/mixins/lists/pageList'

/** The orders of one month, of which the member chooses those for a paper invoice. */
export function InvoiceApplyPage() {
  const isManage = computed(() => shownSettings.value.IsManage === 1)
  const state = reactive({
    /** None before the first list, which has fixed it: what is known of the member may change under the ticks. */
    ownType: undefined as number | undefined,
    /** The month that is listed, "YYYY-MM". */
    currentDate: '',
    /** The picker's latest and earliest month, "YYYY-M". */
    nowDate: '',
    endDate: '',
    isAllSelect: false,
  })

  const InvoiceType = computed(() => state.ownType ?? (isManage.value ? invoiceTypes.company : invoiceTypes.own))

  const takeKept = draft('ticks', (): { month: string, type?: number, orders: string[] } =>
    ({ month: state.currentDate, type: state.ownType, orders: awaited ?? chosen.value.map(({ OrderSerialNo }) => OrderSerialNo) }))
  const kept = takeKept()
  /** Ticked before a reload, until the list has come. */
  let awaited = kept?.orders
  if (kept) Object.assign(state, { currentDate: kept.month, ownType: kept.type })

  async function getSystemTime() {
    const reply = await ask(GetSystemTime, {})
    const now = GetResultState(reply) ? asTime(reply!.Now) : currentTime()
    state.nowDate = now.format('YYYY-M')
    state.endDate = now.add(-2, 'year').format('YYYY-M')
    state.currentDate ||= now.format('YYYY-MM')
  }

  const { list, reload, ...paging } = pageListMixin('OrderSerialNo', async () => {
    await learnUnlessRefused(getCustomerIndexInfo)
    state.ownType ??= InvoiceType.value
    if (!state.nowDate) await getSystemTime()
    const params = { Page: { Index: 1, Size: 9999 }, OrderCreateDate: state.currentDate, InvoiceType: InvoiceType.value }
    const reply = await $request({ apiName: GetInvoiceOrderList, params }).catch(unlessNoRows)
    const ticked: string[] = awaited ?? chosen.value.map(({ OrderSerialNo }) => OrderSerialNo)
    const rows = (reply.InvoiceList?.Orders ?? []).map(order => ({ ...order, isSelect: ticked.includes(order.OrderSerialNo) }))
    if (ticked.length) state.isAllSelect = rows.length > 0 && rows.every(({ isSelect }) => isSelect)
    awaited = undefined
    return { rows, isLast: true, emptyNote: 'noRowsText' in reply ? reply.noRowsText : undefined }
  })
  onLoad(reload)

  const chosen = computed(() => list.rows.filter(({ isSelect }) => isSelect))

  function listAnew() {
    state.isAllSelect = false
    scrollPageTo(0)
    list.clear()
    return reload()
  }

  let isStale = false
  onEvent('invoiceRequested', () => (isStale = true))
  onShow(() => {
    if (!isStale) return
    isStale = false
    return listAnew()
  })

  async function setData(month: string) {
    if (month === state.currentDate) return
    state.currentDate = month
    await listAnew()
  }

  function changeTab(type: number) {
    state.ownType = type
    return listAnew()
  }

  function selectOrder(order: { isSelect: boolean }) {
    order.isSelect = !order.isSelect
    state.isAllSelect = chosen.value.length === list.rows.length
  }

  function allSelect() {
    state.isAllSelect = !state.isAllSelect
    for (const order of list.rows) order.isSelect = state.isAllSelect
  }

  function step() {
    if (!chosen.value.length) return
    const OrderSerialNoList = chosen.value.map(({ OrderSerialNo }) => OrderSerialNo)
    ordersOnPaper.give({ OrderSerialNoList, InvoiceType: InvoiceType.value }, () => navigateTo('/pages/invoice/apply/applyDetail'))
  }

  return reactive({
    ...toRefs(state),
    ...paging,
    list,
    isManage,
    InvoiceType,
    orderNums: computed(() => chosen.value.length),
    allPrice: computed(() => sumYuan(...chosen.value.map(({ TotalPrice }) => TotalPrice))),
    setData,
    changeTab,
    selectOrder,
    allSelect,
    step,
  })
}
