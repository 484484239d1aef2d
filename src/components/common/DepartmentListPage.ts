import { reactive } from 'vue'
import { isSameId } from '@/common/endpoint'
import { type Department, SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { $request } from '@/common/request'
import { pickerMixin, takeAskedRow } from '@/mixins/pickers/picker'

/** Chooses the department that books. */
export function DepartmentListPage() {
  const { current, answer } = takeAskedRow()

  const picker = pickerMixin<Department>({
    key: 'DepartmentId',
    async fetchPage() {
      const { DepartmentList } = await $request({ apiName: SearchDepartmentOrProject, params: { Type: 1 } })
      return { rows: DepartmentList ?? [], isLast: true }
    },
    handOver: ({ DepartmentId: selectId, DepartmentName: selectName, CostCenterType: selectType }) =>
      answer({ selectId, selectName, selectType }),
  })

  return reactive({ ...picker, isChosen: ({ DepartmentId }: Department) => isSameId(DepartmentId, current?.selectId) })
}
