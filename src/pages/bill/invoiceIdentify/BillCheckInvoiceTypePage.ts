import { computed, reactive, ref } from 'vue'
import type { Coded } from '@/common/endpoints/bills/bills'
import { GetInvoiceTypeList } from '@/common/endpoints/bills/invoices'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { chooseMixin, takeAskedRow } from '@/mixins/pickers/picker'

export function BillCheckInvoiceTypePage() {
  const opening = openingMixin(async () => (await $request({ apiName: GetInvoiceTypeList })).Result?.InvoiceTypeList ?? [])
  const keyword = ref('')

  async function search(text: string) {
    keyword.value = text
    if (opening.failure.value) await opening.load()
  }

  return reactive({
    ...opening,
    ...chooseMixin(takeAskedRow<Coded>().answer),
    types: computed(() => opening.content.value?.filter(({ Value }) => Value.includes(keyword.value))),
    search,
  })
}
