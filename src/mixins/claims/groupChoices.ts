import { claimTypes } from '@/common/endpoints/bills/reimbursements'
import type { ProjectAttribution } from '@/common/endpoints/costs/projects'
import { Toast } from '@/common/feedback'
import type { DraftGroup } from '@/common/travel/reimbursementDraft'
import { GetSettings } from '@/common/settings'
import { isAllowance } from '@/mixins/accountBook/allowanceHandOver'
import { costCenterPicker } from '@/mixins/pickers/department'
import { pickerPage } from '@/mixins/pickers/picker'
import type { ClaimGroups } from './groups'

/** Subsidies and mileage were granted under their application. */
export const canCheckApply = ({ CostList }: DraftGroup) => !CostList.some(isAllowance)

/** Application, cost centre and project of a group, each chosen on a page of its own and taken once. */
export function groupChoicesMixin(groups: ClaimGroups, billType: number, isCostCenterFixed: (group: DraftGroup) => boolean) {
  function checkApplication(index: number) {
    if (!canCheckApply(groups.applyList[index]!)) return Toast('此明细包含差补费用或里程补贴的费用，不能更换出差单')
    return groups.openHelper('applications', index, { billType: billType === claimTypes.travel ? 1 : 2 })
  }

  const openCostCenters = pickerPage(costCenterPicker, 'costCenter', ({ selectName: Name, selectId: Id = 0, selectType: Type = 0 }) => {
    const group = groups.group()
    if (Name && !group.isCostCenterFixed) group.CostCenter = { Name, Id, Type }
  })
  function checkCostCenter(index: number) {
    const group = groups.applyList[index]!
    if (isCostCenterFixed(group)) return
    const { Id, Name, Type } = group.CostCenter
    groups.at = index
    openCostCenters({ selectId: Id, selectName: Name, selectType: Type, CustomerId: GetSettings().MemberInfo?.MemberId ?? '' })
  }

  const openProjects = pickerPage<ProjectAttribution, number>(
    '/pages/expenseControl/components/projectBelong',
    'project',
    ({ Id, Code, Name }) => (groups.group().projectBelong = { Id, Code, Name }),
  )
  function checkApplyProjectInfo(index: number) {
    groups.at = index
    openProjects(groups.applyList[index]!.projectBelong.Id)
  }

  return { checkApplication, checkCostCenter, checkApplyProjectInfo }
}
