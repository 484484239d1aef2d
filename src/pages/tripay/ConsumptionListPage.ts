import { reactive } from 'vue'
import { onPullDownRefresh, onShow } from '@/kit/page'
import { type Consumption, getTripPayInfoListApi } from '@/common/endpoints/payment/alipay'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'

const pageSize = 10

/** Everything that the member has paid with his enterprise's Alipay account. */
export function ConsumptionListPage() {
  const paging = pageListMixin<Consumption>('id', async (pageNum) => {
    const { data } = await $request({ apiName: getTripPayInfoListApi, params: { pageSize, pageNum } })
    const total = data?.totalCount ?? 0
    return { rows: data?.trippayInfoList ?? [], total, isLast: total <= pageNum * pageSize }
  })
  onShow(paging.refresh)
  onPullDownRefresh(paging.reload)
  return reactive(paging)
}
