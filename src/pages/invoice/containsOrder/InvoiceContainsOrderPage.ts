import { reactive } from 'vue'
import { onLoad, usePage } from '@/kit/page'
import { GetInvoiceDetialOrders } from '@/common/endpoints/invoices/invoices'
import { $request } from '@/common/request'
import { pageListMixin } from '@/mixins/lists/pageList'

/** The orders that a paper invoice covers. */
export function InvoiceContainsOrderPage() {
  const { id = '' } = usePage().query
  const paging = pageListMixin('OrderSerialNo', async () => {
    const { Result } = await $request({ apiName: GetInvoiceDetialOrders, params: { InvoiceId: id } })
    return { rows: Result.List ?? [], isLast: true }
  })
  onLoad(paging.reload)
  return reactive(paging)
}
