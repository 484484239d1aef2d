import { reactive } from 'vue'
import { navigateTo, onShow } from '@/kit/page'
import { queryTravelSubsidyMonthRecordApi, type SubsidyMonthRecord } from '@/common/endpoints/subsidies/reports'
import { $request } from '@/common/request'
import { placeholderMixin } from '@/mixins/subsidies/pageParts'

export function SubsidyListPage() {
  const { content: monthRecords, loading } = placeholderMixin(async () => {
    const { data } = await $request({ apiName: queryTravelSubsidyMonthRecordApi, params: { pageIndex: 1, pageSize: 1000, queryType: 1 } })
    return data.records ?? []
  })
  onShow(loading.load)

  const open = ({ subsidyMonth: month, auditStatus, id }: SubsidyMonthRecord) =>
    navigateTo('/pages/bill/subsidy-v3/journey-list', { month, auditStatus, id })

  return reactive({ monthRecords, loading, open })
}
