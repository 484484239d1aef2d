import { computed, reactive, toRefs } from 'vue'
import { onPullDownRefresh, onReachBottom, scrollPageTo } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { getSearchTripListApi } from '@/common/endpoints/orders/trips'
import { pagedList } from '@/common/pagedList'
import { $api, GetResultState } from '@/common/request'
import { listLoader } from '@/mixins/lists/pageList'
import { pageSize, tripListMixin, tripsIn } from '@/mixins/trips/tripList'

export function TripSearchPage() {
  const state = reactive({ keyWord: '', requestId: 0 })

  const load = listLoader()
  const list = pagedList('OrderSerialNo', async (Index) => {
    const params = { SearchKeyWords: state.keyWord, RequestId: ++state.requestId, Page: { Index, Size: pageSize } }
    const reply = await $api({ apiName: getSearchTripListApi, params })
    if (!GetResultState(reply)) throw reply
    if (!isSameId(reply.Data.RequestId, params.RequestId)) throw undefined
    return tripsIn(reply.Data, Index)
  })

  function getList() {
    list.clear()
    return load(list, list.reload)
  }

  function onSearch(keyWord: string) {
    scrollPageTo(0)
    state.keyWord = keyWord
    return getList()
  }

  const shared = tripListMixin(getList)
  onPullDownRefresh(getList)
  const next = () => load(list, list.next)
  onReachBottom(() => list.rows.length && next())

  const isLoaded = computed(() => !!list.rows.length || list.status !== 'loading')
  return reactive({
    ...shared,
    ...toRefs(state),
    tripList: computed(() => list.rows),
    isLoaded,
    failure: computed(() => list.failure),
    isNoData: computed(() => list.isEmpty),
    getList,
    next,
    onSearch,
  })
}
