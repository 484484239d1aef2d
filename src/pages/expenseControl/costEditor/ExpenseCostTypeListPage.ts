import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { type ExpenseCostType, GetCostTypeList } from '@/common/endpoints/expenseControl/costs'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { pickerMixin } from '@/mixins/pickers/picker'

declare module '@/common/settings' {
  interface Settings {
    /** The cost's category, on its way to the list of categories and back. */
    costTypeItem?: ExpenseCostType
  }
}

export function ExpenseCostTypeListPage() {
  const CostId = Number(usePage().query.costId) || 0
  const picker = pickerMixin<ExpenseCostType>({
    async fetchPage(Name, Index) {
      const { Data } = await $request({ apiName: GetCostTypeList, params: { Page: { Index, Size: 20 }, Type: 2, Name, CostId } })
      const rows = Data?.List ?? []
      return { rows, isLast: !rows.length }
    },
    handOver: costTypeItem => changeSettings({ costTypeItem }),
  })
  return reactive({ ...picker, chosenId: GetSettings().costTypeItem?.Id })
}
