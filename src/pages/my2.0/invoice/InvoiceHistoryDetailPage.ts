import { reactive } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import { getSettlementInvoiceInfoApi } from '@/common/endpoints/invoices/settlement'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { openingMixin } from '@/mixins/common/pageRequests'

/** One request for electronic invoices. */
export function InvoiceHistoryDetailPage() {
  const id = Number(usePage().query.orderInvoiceId) || 0
  const opening = openingMixin(async () =>
    (await $request({ apiName: getSettlementInvoiceInfoApi, params: { enterpriseId: GetSettings().EnterpriseId, id } })).data)

  const goPreviewOrders = () => navigateTo('/pages/my2.0/invoice/application', { isPreview: 1, orderInvoiceId: id })
  return reactive({ ...opening, goPreviewOrders })
}
