import { computed, reactive } from 'vue'
import { usePage } from '@/kit/page'
import { type FinanceReason, GetFinanceTripReason } from '@/common/endpoints/costs/financeReasons'
import { $request } from '@/common/request'
import { pickerMixin, takeAskedRow } from '@/mixins/pickers/picker'

/** Only the first reasons that fit are listed: the others are found by searching. */
export function FinanceReasonPickerPage({ tellsEmptyAtOnce = false } = {}) {
  const { productType, checkReasonId } = usePage().query
  const { answer } = takeAskedRow<FinanceReason>()
  const picker = pickerMixin<FinanceReason>({
    key: 'id',
    async fetchPage(reason) {
      const params = { businessType: Number(productType) || 0, reason, pageNum: 1, pageSize: 15 }
      const { Data } = await $request({ apiName: GetFinanceTripReason, params })
      return { rows: Data?.records ?? [], isLast: true }
    },
    handOver: ({ id, reason }) => answer({ id, reason }),
  })
  const { list, keyword } = picker

  return reactive({
    ...picker,
    isSelect: ({ id }: FinanceReason) => String(id) === checkReasonId,
    showsEmpty: computed(() => !keyword.value && (list.isEmpty || (tellsEmptyAtOnce && list.status === 'loading'))),
  })
}
