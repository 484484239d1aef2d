import { reactive } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { pageSettlementInvoiceApi, type SettlementInvoice } from '@/common/endpoints/invoices/settlement'
import { learnUnlessRefused } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import { pageListMixin } from '@/mixins/lists/pageList'

/** The requests for electronic invoices. */
export function InvoiceHistoryPage() {
  const paging = pageListMixin('orderInvoiceId', async (pageIndex) => {
    const { EnterpriseId } = await learnUnlessRefused(getCustomerIndexInfo)
    const enterpriseId = useCommonStore().isVeldraSale ? EnterpriseId : 0
    const { data } = await $request({ apiName: pageSettlementInvoiceApi, params: { enterpriseId, pageIndex, pageSize: 10 } })
    return { rows: data.results ?? [], isLast: pageIndex >= data.pages }
  }, { isQuiet: true })
  onLoad(paging.reload)

  const toDetail = ({ orderInvoiceId }: SettlementInvoice) => navigateTo('/pages/my2.0/invoice/historyDetail', { orderInvoiceId })
  return reactive({ ...paging, toDetail })
}
