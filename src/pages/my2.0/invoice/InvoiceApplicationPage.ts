import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { navigateTo, onLoad, scrollPageTo, usePage } from '@/kit/page'
import { pageSettlementInvoiceOrderApi, pageSettlementOrderApi, payCategories } from '@/common/endpoints/invoices/settlement'
import { Toast } from '@/common/feedback'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { type Account, GetSettings, shownSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { sumYuan } from '@/common/utils/money'
import { submitMixin } from '@/mixins/common/pageRequests'
import { ordersToInvoice, selectionOf } from '@/mixins/invoices/handOver'
import { pageListMixin } from '@/mixins/lists/pageList'
import { pickerPage } from '@/mixins/pickers/picker'

type Enterprise = Partial<Pick<Account, 'EnterpriseId' | 'EnterpriseName'>>

const pageSize = 10
/** For whoever needs to know every order. */
const mostRows = 500
/** The list and its total are asked for at one address, and neither may give the other up. */
const config = { notNeedAbort: true }

/** The orders for which electronic invoices can be requested. As a preview: those just chosen, or those of a request. */
export function InvoiceApplicationPage() {
  const page = usePage()
  const isPreview = page.query.isPreview === '1'
  const orderInvoiceId = Number(page.query.orderInvoiceId) || 0
  const previewed = ordersToInvoice.take()
  const { CompanyName, EnterpriseId } = GetSettings()
  const common = useCommonStore()
  const mayChoosePayer = computed(() => shownSettings.value.IsManage === 1 || common.isVeldraSale)

  const state = reactive({
    /** None before the first list, which has fixed it: what is known of the member may change under the ticks. */
    ownType: undefined as number | undefined,
    enterpriseinfo: { EnterpriseId, EnterpriseName: CompanyName } as Enterprise,
    /** Every order of the category is chosen, loaded or not. */
    isAll: false,
    /** Their sum, once the service has told it. */
    totalAmount: undefined as number | undefined,
  })
  const kept = draft('ticks', (): { state: typeof state, orders: string[] } =>
    ({ state, orders: [...awaited, ...chosen.value.map(({ orderSerialNo }) => orderSerialNo)] }))()
  Object.assign(state, kept?.state, { totalAmount: undefined })
  /** Ticked before a reload, until their page has come. */
  const awaited = new Set(kept?.orders)

  const orderType = computed(() => state.ownType ?? (mayChoosePayer.value ? payCategories.company : payCategories.own))
  const category = () =>
    ({ enterpriseId: state.enterpriseinfo.EnterpriseId, payCategory: orderType.value, isAll: state.isAll, orderSerialNos: [] })

  let size = pageSize
  const { list, reload, ...paging } = pageListMixin('orderSerialNo', async (pageIndex) => {
    await learnUnlessRefused(getCustomerIndexInfo)
    state.ownType ??= orderType.value
    const selection = previewed ? selectionOf(previewed) : category()
    const part = { pageIndex, pageSize: size }
    if (pageIndex === 1 && state.isAll) void getTotal().catch(tellRefusal)
    const { data } = await (orderInvoiceId
      ? $request({ apiName: pageSettlementInvoiceOrderApi, params: { enterpriseId: EnterpriseId, orderInvoiceId, ...part } })
      : $request({ apiName: pageSettlementOrderApi, params: { ...selection, ...part }, config }))
    const isTicked = (orderSerialNo: string): boolean => state.isAll || chosen.value.some(order => order.orderSerialNo === orderSerialNo)
    const rows = (data.results ?? []).map(order =>
      ({ ...order, isCheck: awaited.delete(order.orderSerialNo) || isTicked(order.orderSerialNo) }))
    return { rows, total: data.total, isLast: pageIndex >= data.pages }
  })
  /** Loads pages until `isEnough`, or one fails. */
  async function loadWhole(isEnough = () => false) {
    size = mostRows
    for (let hasCome = await reload(); hasCome && list.status === 'more' && !isEnough();) hasCome = await paging.next()
  }
  onLoad(async () => {
    if (awaited.size) await loadWhole(() => !awaited.size)
    else await reload()
    if (list.pageIndex) awaited.clear()
  })

  const chosen = computed(() => list.rows.filter(({ isCheck }) => isCheck))
  const totalCount = computed(() => list.pageIndex ? list.answer!.total : 0)
  const count = computed(() => state.isAll ? totalCount.value : chosen.value.length)
  const amount = computed(() => state.isAll ? state.totalAmount ?? '--' : sumYuan(...chosen.value.map(({ amount }) => amount)).toFixed(2))

  let listing = 0
  async function setAll(isAll: boolean) {
    const turnsOn = isAll && !state.isAll
    state.isAll = isAll
    if (turnsOn) await getTotal()
  }

  async function getTotal() {
    const asked = listing
    const { data } = await $request({ apiName: pageSettlementOrderApi, params: { ...category(), pageIndex: 1, pageSize }, config })
    if (asked === listing) state.totalAmount = data.allAmount
  }

  const { submit } = submitMixin()
  async function checkItem({ orderSerialNo }: { orderSerialNo: string }) {
    // "All" without one is a choice of the others, which have to be known.
    if (state.isAll && list.status !== 'noMore' && !(await submit(() => loadWhole()) && chosen.value.length === totalCount.value)) return
    const order = list.rows.find(order => order.orderSerialNo === orderSerialNo)
    if (!order) return
    order.isCheck = !order.isCheck
    return setAll(chosen.value.length === totalCount.value)
  }

  function checkAll() {
    for (const order of list.rows) order.isCheck = !state.isAll
    return setAll(!state.isAll)
  }

  function checkOrderType(ownType: number) {
    listing++
    awaited.clear()
    size = pageSize
    Object.assign(state, { ownType, isAll: false, totalAmount: undefined })
    scrollPageTo(0, 0, page)
    list.clear()
    return reload()
  }

  const openEnterprises = pickerPage<Enterprise>('/pages/index3.0/veldra/changeEnterprise', 'enterprise', (enterprise) => {
    state.enterpriseinfo = enterprise
    void checkOrderType(orderType.value)
  })

  function goNextStep() {
    if (!chosen.value.length) return Toast('请选择订单')
    const selection = {
      isAll: state.isAll,
      checkOrderSerialNos: chosen.value.map(({ orderSerialNo }) => orderSerialNo),
      payCategory: orderType.value,
      totalCount: count.value,
      selectEnterpriseId: state.enterpriseinfo.EnterpriseId,
    }
    ordersToInvoice.give(selection, () => navigateTo('/pages/my2.0/invoice/applicationDetail'))
  }

  return reactive({
    ...toRefs(state),
    ...paging,
    list,
    isPreview,
    orderType,
    showsPayer: computed(() => mayChoosePayer.value && !isPreview),
    count,
    amount,
    checkItem,
    checkAll,
    checkOrderType,
    goSelectEnterprise: () => openEnterprises(undefined, { currentEnterpriseId: state.enterpriseinfo.EnterpriseId }),
    goNextStep,
  })
}
