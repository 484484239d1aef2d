import { reactive, toRefs } from 'vue'
import { type CustomerInfoOut, GetOutCustomerOrderInfo, type OrderOut } from '@/common/endpoints/feedback/agents'
import { Post } from '../app'
import { loading, tellRefusal } from '../widgets'
import { couponsMixin, pageSize } from './coupons'
import { visitOf } from './visit'

/** The customer of a chat, as the agent who answers sees him. */
export function AgentPanelPage(search: string) {
  const visit = visitOf(search)
  const coupons = couponsMixin(visit)
  const state = reactive({
    customer: undefined as CustomerInfoOut | undefined,
    currentOrder: undefined as OrderOut | undefined,
    orders: [] as OrderOut[],
    total: 0,
    Index: 1,
    hasFailed: false,
  })
  let newest = 0

  async function loadOrders(Index = state.Index) {
    const own = ++newest
    loading.open()
    const OrderSerialNo = visit.currentInfo.orderNo || undefined
    const Page = { Index, Size: pageSize }
    const reply = await Post(GetOutCustomerOrderInfo, { ...visit.params, ...visit.authorisation, Page, OrderSerialNo })
    if (own !== newest) return
    loading.close()
    state.hasFailed = reply?.Code !== '0000'
    if (state.hasFailed) return tellRefusal(reply)
    const { CustomerInfoOut, OrderOutList, CurrentOrder } = reply!.Data ?? {}
    Object.assign(state, { Index, customer: CustomerInfoOut, currentOrder: CurrentOrder ?? state.currentOrder })
    state.orders = OrderOutList?.OrderList ?? []
    state.total = OrderOutList?.PageInfo?.RowNums ?? 0
  }

  /** An empty field means the first page; what is no page number is ignored. */
  async function goTo(page: number | string) {
    const index = Math.floor(Number(page === '' ? 1 : page))
    if (index >= 1) await loadOrders(index)
  }

  const start = () => Promise.all([loadOrders(), coupons.loadHistory()])

  return reactive({ ...toRefs(state), currentInfo: visit.currentInfo, coupons, start, goTo })
}
