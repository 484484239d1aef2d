import type { CostVerdict } from '@/common/endpoints/bills/reimbursements'
import { type DraftGroup, editReimbursementApplyBillCost, getReimbursementApplyBill } from '@/common/travel/reimbursementDraft'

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

const byValidation = 10

/** Replaces an earlier validation's findings in the groups that the verdict names. Gives the ids of the costs that do not fit. */
export function markFindings({ NotValidApplyBillList }: CostVerdict) {
  const groups = getReimbursementApplyBill()
  const misfits: number[] = []
  for (const { ApplyBillSerialNo, NotValidCostInvoiceList } of NotValidApplyBillList ?? []) {
    const index = groups.findIndex(({ BillSerialNo }) => BillSerialNo === ApplyBillSerialNo)
    for (const [position, cost] of (groups[index]?.CostList ?? []).entries()) {
      const findings = cost.InvoiceComplianceErrorList.filter(({ ErrorType }) => ErrorType !== byValidation)
      for (const { CostId, ErrorMsg } of NotValidCostInvoiceList ?? []) {
        if (CostId !== cost.CostId) continue
        misfits.push(CostId)
        if (!findings.some(({ Value }) => Value === ErrorMsg)) findings.push({ Value: ErrorMsg, Key: '0', ErrorType: byValidation })
      }
      editReimbursementApplyBillCost(index, position, { ...cost, InvoiceComplianceErrorList: findings })
    }
  }
  return misfits
}
