import { reactive } from 'vue'
import { usePage } from '@/kit/page'
import { type Department, SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { $request } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { pickerMixin } from '@/mixins/pickers/picker'

/** Chooses the department that books; with `source` 1, that of the finance system. */
export function DepartmentListPage() {
  const { source, isSelf } = usePage().query
  const field = source === '1' ? 'financeDepItem' : 'travelTepItem'
  const { [field]: depItem, MemberInfo } = GetSettings()

  const picker = pickerMixin<Department>({
    async fetchPage() {
      const params = { Type: 1, CustomerId: isSelf === '1' ? MemberInfo?.MemberId : undefined }
      const { DepartmentList } = await $request({ apiName: SearchDepartmentOrProject, params })
      return { rows: DepartmentList ?? [], isLast: true }
    },
    handOver({ DepartmentId: selectId, DepartmentName: selectName, CostCenterType: selectType }) {
      changeSettings({ [field]: { selectId, selectName, selectType }, isCostcenterBack: true })
    },
  })

  return reactive({ ...picker, isChosen: ({ DepartmentId }: Department) => DepartmentId === depItem?.selectId })
}
