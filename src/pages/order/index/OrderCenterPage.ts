import { computed, reactive, toRefs } from 'vue'
import { asLeft } from '@/kit/draft'
import { onLoad, onPullDownRefresh, onReachBottom, scrollPageTo, usePage } from '@/kit/page'
import { GetOrderList } from '@/common/endpoints/orders/list'
import { pagedList } from '@/common/pagedList'
import { reloadWithOrders } from '@/common/orderNews'
import { ask, GetResultState } from '@/common/request'
import { orderDetailNavMixin } from '@/mixins/orders/orderDetail'
import { productTypeList } from '@/mixins/trips/cards'
import { orderRowOf } from '@/mixins/trips/orderRows'
import { listLoader } from '@/mixins/lists/pageList'
import { pageSize } from '@/mixins/trips/tripList'

/** A tab's place is its `SearchOrderType`. */
export const statusTabs = ['全部', '待出行', '待付款', '已退款'].map((title, id) => ({ id, title }))

export function OrderCenterPage() {
  const { productType = 0 } = usePage().query
  const chip = productTypeList.find(({ type }) => type === Number(productType))
  const state = asLeft({ SearchOrderType: 0, ProductType: chip?.type ?? 0, TravelingPerson: '', isSearch: false })
  /** Further pages go on with the name of the first, whatever has been typed since. */
  let searchedName = ''
  /** As the last reply has told it. */
  let Size = pageSize

  const load = listLoader()
  const list = pagedList('OrderSerialNo', async (Index) => {
    const { SearchOrderType, ProductType } = state
    const reply = await ask(GetOrderList, { SearchOrderType, TravelingPerson: searchedName, ProductType, Page: { Index, Size } })
    if (!reply || !GetResultState(reply)) throw reply ?? null
    const { OrderList, PageInfo } = reply.Data
    Size = PageInfo?.Size || Size
    return { rows: (OrderList ?? []).map(orderRowOf), total: PageInfo?.RowNums, isLast: Index >= (PageInfo?.PageNums ?? 0) }
  })

  function search() {
    list.clear()
    searchedName = state.TravelingPerson
    return load(list, list.reload)
  }

  function selectTab({ id }: { id: number }) {
    Object.assign(state, { SearchOrderType: id, ProductType: 0 })
    scrollPageTo(0)
    return search()
  }

  async function selectProduct(type: number) {
    if (type === state.ProductType) return
    state.ProductType = type
    await search()
  }

  function openSearch() {
    state.isSearch = true
    scrollPageTo(0)
  }

  function cancelSearch() {
    Object.assign(state, { isSearch: false, TravelingPerson: '' })
    return search()
  }

  onLoad(() => chip && search())
  onPullDownRefresh(search)
  const next = () => load(list, list.next)
  onReachBottom(() => list.rows.length && next())
  reloadWithOrders(() => load(list, list.reload))

  const isLoading = computed(() => !list.rows.length && list.status === 'loading')
  return reactive({
    ...orderDetailNavMixin(),
    ...toRefs(state),
    orderList: computed(() => list.rows),
    isLoading,
    isNodata: computed(() => list.isEmpty),
    failure: computed(() => list.failure),
    search,
    next,
    selectTab,
    selectProduct,
    openSearch,
    cancelSearch,
  })
}
