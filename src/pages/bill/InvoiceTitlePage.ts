import { reactive } from 'vue'
import { queryTripTitleApi } from '@/common/endpoints/costs/tripTitles'
import { $request } from '@/common/request'
import { pickerMixin, takeAskedRow } from '@/mixins/pickers/picker'

/** The invoice title of a travel application. */
export function InvoiceTitlePage() {
  const { current: InvoiceTitle, answer } = takeAskedRow<string>()
  const picker = pickerMixin<string>({
    key: title => title,
    async fetchPage(keyword) {
      const { data } = await $request({ apiName: queryTripTitleApi, params: { keyword } })
      return { rows: data ?? [], isLast: true }
    },
    handOver: answer,
  })
  return reactive({ ...picker, InvoiceTitle })
}
