import type { CostCenterFields, FinanceFields, TravelFields } from '../../../src/common/endpoints/orderForm/types'
import { refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { approvalLevelsFor } from '../approvalFlows/flows'
import { asOrderCosts, objectionToCosts } from '../costs/costFields'
import { policyOf } from '../hotelBooking/cases'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import type { Business } from '../orders/record'
import { firstCostsOf } from './firstGeneration'
import { needsApproval, objectionTo, overStandardOf, type Verdict } from './verdict'

type Submitted = Partial<TravelFields> & CostCenterFields & FinanceFields & { IsSelfPaid: boolean, ExternalBusinessOrderIds?: string[] }

/** What the enterprise makes of a business order with this verdict: its record and its approvers, or a refusal. */
export function businessTermsOf(world: World, member: Member, verdict: Verdict, request: Submitted, { needsDepartment = false } = {}) {
  const department = departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === request.DepartmentId)
  if (!department && (needsDepartment || request.DepartmentId !== null)) return refuse('请选择所属部门')
  const objection = objectionTo(verdict, request, !policyOf(member).IsNeedBookReason) || objectionToCosts(request.CostCenterListV2)
  if (objection) return refuse(objection)
  const firstCosts = firstCostsOf(world, member, request)
  if (typeof firstCosts === 'string') return refuse(firstCosts)
  const cannotChoose = request.ApprovalerInfos === undefined
  const flow = needsApproval(verdict, request.IsSelfPaid) ? approvalLevelsFor(world, member, { ...request, cannotChoose }) : { levels: [] }
  if ('refusal' in flow) return refuse(flow.refusal)

  const business: Business = {
    department: department?.DepartmentName ?? '',
    reason: request.OtherReson || undefined,
    applicationIds: request.ExternalBusinessOrderIds?.filter(Boolean) ?? [],
    costCenters: firstCosts ?? asOrderCosts(request.CostCenterListV2),
    ownProject: request.SubjectName
      ? { isCustomerPaid: !!request.IsCustomerPaid, subject: request.SubjectName, project: request.CostCenter?.CostCenterName ?? '' }
      : undefined,
    overStandard: overStandardOf(verdict, request),
  }
  return { business, levels: flow.levels }
}
