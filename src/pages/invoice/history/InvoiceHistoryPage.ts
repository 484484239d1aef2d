import { reactive } from 'vue'
import { navigateTo, onLoad } from '@/kit/page'
import { GetHistoryInvoiceList } from '@/common/endpoints/invoices/invoices'
import { $request } from '@/common/request'
import { unlessNoRows } from '@/mixins/invoices/paper'
import { pageListMixin } from '@/mixins/lists/pageList'
import { invoiceDetailPage } from '@/mixins/payment/paidOrder'

const Size = 10

/** The member's requests for paper invoices. */
export function InvoiceHistoryPage() {
  const paging = pageListMixin('Id', async (Index) => {
    const reply = await $request({ apiName: GetHistoryInvoiceList, params: { Page: { Index, Size } } }).catch(unlessNoRows)
    const rows = reply.Result?.List ?? []
    return { rows, isLast: rows.length < Size, emptyNote: 'noRowsText' in reply ? reply.noRowsText : undefined }
  })
  onLoad(paging.reload)

  return reactive({ ...paging, jumpDetail: (id: number) => navigateTo(invoiceDetailPage, { id }) })
}
