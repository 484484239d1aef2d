import { GetMyCostCenter } from '@/common/endpoints/enterprise/costCenters'
import { $request } from '@/common/request'
import { costCenterKinds } from '@/mixins/bills/fields/costCenter'

/** The cost centre that an editor sends without showing it: the member's only department, when there is nothing to choose. */
export function silentCostCenterMixin() {
  let own = { CostCenterId: 0, CostCenterType: 0, CostCenterName: '' }

  async function load() {
    const { DepartmentList, ProjectList } = await $request({ apiName: GetMyCostCenter, params: { KeyWord: '' } })
    const [only, ...others] = DepartmentList ?? []
    if (!only || others.length || ProjectList?.length) return
    own = { CostCenterId: only.DepartmentId, CostCenterType: costCenterKinds.department, CostCenterName: only.DepartmentName }
  }

  return { load, sent: () => own }
}
