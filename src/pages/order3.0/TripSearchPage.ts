import { computed, reactive, toRefs } from 'vue'
import { onPullDownRefresh, onReachBottom, scrollPageTo } from '@/kit/page'
import { getSearchTripListApi } from '@/common/endpoints/orders/trips'
import { pagedList } from '@/common/pagedList'
import { $api, GetResultState } from '@/common/request'
import { getsNoReply, pageSize, tripListMixin, tripsIn } from '@/mixins/trips/tripList'

export function TripSearchPage() {
  const state = reactive({ keyWord: '', requestId: 0, hasNoReply: false })

  const list = pagedList(async (Index) => {
    const params = { SearchKeyWords: state.keyWord, RequestId: ++state.requestId, Page: { Index, Size: pageSize } }
    // Hiding the overlay would take the toast of a revoked order with it.
    const reply = await $api({ apiName: getSearchTripListApi, params, config: { notHideLoading: true } })
    if (!GetResultState(reply) || reply.Data.RequestId !== params.RequestId) throw reply
    return tripsIn(reply.Data, Index)
  })

  async function getList() {
    list.clear()
    state.hasNoReply = false
    if (await getsNoReply(list.reload)) state.hasNoReply = true
  }

  function onSearch(keyWord: string) {
    scrollPageTo(0)
    state.keyWord = keyWord
    return getList()
  }

  const shared = tripListMixin(getList)
  onPullDownRefresh(getList)
  onReachBottom(() => list.rows.length && getsNoReply(list.next))

  const isLoaded = computed(() => !!list.rows.length || list.status !== 'loading')
  return reactive({
    ...shared,
    ...toRefs(state),
    tripList: computed(() => list.rows),
    isLoaded,
    isNoData: computed(() => state.requestId > 0 && isLoaded.value && !list.rows.length),
    getList,
    onSearch,
  })
}
