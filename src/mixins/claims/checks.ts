import { isSameId } from '@/common/endpoint'
import type { CostVerdict } from '@/common/endpoints/bills/reimbursements'
import type { DraftCost, DraftGroup } from '@/common/travel/reimbursementDraft'

interface GroupRules {
  needsApplication: boolean
  needsProject: boolean
  /** The service can validate costs that still lack a cost centre or details. */
  isForSubmit: boolean
}

/** The first thing that a group lacks: what the user reads, its card, and its row there. */
export function checkApplyCost(
  groups: DraftGroup[],
  { needsApplication, needsProject, isForSubmit }: GroupRules,
): [message: string, card: string, row: string] | undefined {
  for (const [index, { BillSerialNo, CostCenter, projectBelong, CostList }] of groups.entries()) {
    const [group, card] = [`费用明细(${index + 1})`, `报销明细(${index + 1})`]
    if (needsApplication && !BillSerialNo) return [`请选择${group}申请单`, card, '关联申请']
    if (isForSubmit && !CostCenter.Id && !CostCenter.Name) return [`请选择${group}成本中心`, card, '成本中心']
    if (needsProject && !projectBelong.Name) return [`请选择${group}项目归属`, card, '项目归属']
    if (!CostList.length) return [`请选择${group}费用`, card, '费用明细']
    if (isForSubmit && CostList.some(({ NeedPerfect }) => NeedPerfect)) return [`请完善${group}费用信息`, card, '费用明细']
  }
}

/** The cost as a claim shows it: with what the service finds wrong with it under this application. */
export function judged(cost: DraftCost, applicationNo: string, verdict?: CostVerdict | null) {
  const misfits = (verdict?.NotValidApplyBillList ?? [])
    .filter(({ ApplyBillSerialNo = '' }) => ApplyBillSerialNo === applicationNo)
    .flatMap(({ NotValidCostInvoiceList }) => NotValidCostInvoiceList ?? [])
    .flatMap(({ CostId, ErrorMsg }) => isSameId(CostId, cost.CostId) ? ErrorMsg : [])
  const news = misfits.filter(text => !cost.ErrorMsg.includes(text))
  return { ...cost, isMisfit: misfits.length > 0, ErrorMsg: [cost.ErrorMsg, ...news].filter(Boolean).join('、') }
}
