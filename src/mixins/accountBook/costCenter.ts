import { onLoad, onShow } from '@/kit/page'
import { GetMyCostCenter } from '@/common/endpoints/enterprise/costCenters'
import { $request } from '@/common/request'
import { changeSettings, GetSettings, type Settings } from '@/common/settings'
import { costCenterKinds } from '@/mixins/bills/fields/costCenter'

/** The cost centre that an editor sends without showing it: the one chosen last, or the member's only department. */
export function silentCostCenterMixin(isNewCost: boolean) {
  let chosen: NonNullable<Settings['costCenter']> = { selectName: '', selectId: 0, selectType: 0 }

  onLoad(async () => {
    const { DepartmentList, ProjectList } = await $request({ apiName: GetMyCostCenter, params: { KeyWord: '' } })
    const [only, ...others] = DepartmentList ?? []
    const isFree = isNewCost || !chosen.selectName || chosen.selectName === '请选择成本中心'
    if (!only || others.length || ProjectList?.length || !isFree) return
    chosen = { selectName: only.DepartmentName, selectId: only.DepartmentId, selectType: costCenterKinds.department }
  })

  onShow(() => {
    const { costCenter } = GetSettings()
    if (costCenter?.selectId) chosen = costCenter
  })

  return {
    remember: () => void changeSettings({ costCenter: chosen }),
    sent: () => ({ CostCenterId: chosen.selectId ?? 0, CostCenterType: chosen.selectType ?? 0, CostCenterName: chosen.selectName ?? '' }),
  }
}
