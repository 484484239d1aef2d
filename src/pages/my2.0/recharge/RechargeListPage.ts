import { reactive } from 'vue'
import { onLoad } from '@/kit/page'
import { rechargeListApi } from '@/common/endpoints/payment/recharge'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'

export function RechargeListPage() {
  const paging = pageListMixin('ROrderSerialNo', async (Index) => {
    const { Data, PageInfo } = await $request({ apiName: rechargeListApi, params: { Page: { Index, Size: 10 }, Status: -1 } })
    return { rows: Data?.RechargeList ?? [], isLast: Index >= (PageInfo?.PageNums ?? 0) }
  }, { isQuiet: true })
  onLoad(paging.reload)
  return reactive(paging)
}
