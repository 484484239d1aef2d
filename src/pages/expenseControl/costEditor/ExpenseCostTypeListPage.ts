import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { type ExpenseCostType, GetCostTypeList } from '@/common/endpoints/expenseControl/costs'
import { $request } from '@/common/request'
import { pickerMixin, takeAskedRow } from '@/mixins/pickers/picker'

export function ExpenseCostTypeListPage() {
  const CostId = Number(usePage().query.costId) || 0
  const { current: chosenId, answer } = takeAskedRow<ExpenseCostType, number>()
  const picker = pickerMixin<ExpenseCostType>({
    key: 'Id',
    async fetchPage(Name, Index) {
      const { Data } = await $request({ apiName: GetCostTypeList, params: { Page: { Index, Size: 20 }, Type: 2, Name, CostId } })
      const rows = Data?.List ?? []
      return { rows, isLast: !rows.length }
    },
    handOver: answer,
  })
  return reactive({ ...picker, chosenId })
}
