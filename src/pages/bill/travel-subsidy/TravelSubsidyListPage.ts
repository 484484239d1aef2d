import { reactive } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { costSourceTypes } from '@/common/endpoints/bills/costs'
import { pageTravelSubsidyRecordApi, type TravelSubsidyRecord } from '@/common/endpoints/subsidies/subsidies'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { allowanceListMixin, pageSize } from '@/mixins/subsidies/allowanceList'

export function TravelSubsidyListPage() {
  const records = allowanceListMixin<TravelSubsidyRecord>({
    type: costSourceTypes.subsidy,
    async fetchPage(pageIndex, isGenerateExpenses) {
      const params = { pageIndex, pageSize, isGenerateExpenses, queryType: 2 as const }
      const { data } = await $request({ apiName: pageTravelSubsidyRecordApi, params })
      return { rows: data.pageInfo?.list ?? [], total: data.pageInfo?.total ?? 0 }
    },
    tripOf: record => record.travelOrderNo,
  })

  // Records may have become a cost meanwhile. A picker opens no page, and keeps its marks.
  onShow(() => {
    if (!records.isPicker) records.setSelecting(false)
    if (!records.list.rows.length) return records.loadMore()
    if (!records.isPicker) return records.refresh()
  })

  return reactive({
    ...records,
    tap: (record: TravelSubsidyRecord) =>
      records.isSelecting.value ? records.toggle(record) : navigateTo('/pages/bill/travel-subsidy/detail', { id: record.id }),
    createCost: () => records.selected.value.length ? records.createCost() : Toast('请选择差补！'),
  })
}
