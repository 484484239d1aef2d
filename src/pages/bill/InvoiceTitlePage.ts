import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { queryTripTitleApi } from '@/common/endpoints/costs/tripTitles'
import { $request } from '@/common/request'
import { emitChoice } from '@/mixins/common/entries'
import { pickerMixin } from '@/mixins/pickers/picker'

declare module '@/kit/events' {
  interface PageEvents {
    selectInvoiceTitle: string
  }
}

/** The invoice title of a travel application. */
export function InvoiceTitlePage() {
  const picker = pickerMixin<string>({
    async fetchPage(keyword) {
      const { data } = await $request({ apiName: queryTripTitleApi, params: { keyword } })
      return { rows: data ?? [], isLast: true }
    },
    handOver: title => emitChoice('selectInvoiceTitle', title),
  })
  return reactive({ ...picker, InvoiceTitle: usePage().query.InvoiceTitle })
}
