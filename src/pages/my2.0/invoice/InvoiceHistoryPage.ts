import { reactive } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { pageSettlementInvoiceApi, type SettlementInvoice } from '@/common/endpoints/invoices/settlement'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { pageListMixin } from '@/mixins/lists/pageList'

/** The requests for electronic invoices. */
export function InvoiceHistoryPage() {
  const enterpriseId = useCommonStore().isVeldraSale ? GetSettings().EnterpriseId : 0
  const paging = pageListMixin(async (pageIndex) => {
    const { data } = await $request({ apiName: pageSettlementInvoiceApi, params: { enterpriseId, pageIndex, pageSize: 10 } })
    return { rows: data.results ?? [], isLast: pageIndex >= data.pages }
  }, { isQuiet: true })
  onLoad(paging.reload)

  const toDetail = ({ orderInvoiceId }: SettlementInvoice) => navigateTo('/pages/my2.0/invoice/historyDetail', { orderInvoiceId })
  return reactive({ ...paging, toDetail })
}
