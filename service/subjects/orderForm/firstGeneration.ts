import { GetOverStandardReson } from '../../../src/common/endpoints/member/travelStandard'
import type { CostCenterFields, FinanceCheckInfo, FinanceFields } from '../../../src/common/endpoints/orderForm/types'
import { answer, okFields } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { financeReasons, projectsOf } from '../costs/records'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import type { Business } from '../orders/record'
import { listedReasonsOf } from './verdict'

const financeSystem = 64
export const hasFinanceSystem = ({ enterprise }: Member) => enterprise.configs[financeSystem] === '1'

const everythingRequired: FinanceCheckInfo = {
  IsProjectCenterRequired: true,
  FinanceConfig: {
    costBelongConfigs: [{ rangeValue: 1 }, { rangeValue: 2 }],
    consumeMemberDepartDesc: '出行人所在部门',
    costBelongDepartRule: 0,
    needTripReason: 1,
  },
}

/** What the booking information of every product tells the first generation's forms. */
export const attributionInfoOf = (member: Member) => ({
  DepartmentInfoList: member.departments.map(({ DepartmentId, DepartmentName }) => ({ DepartmentId, DepartmentName })),
  FinanceCheckInfo: hasFinanceSystem(member) ? everythingRequired : null,
})

/** An order's attribution by the first generation's fields, or why it is refused. Only a finance form names a reason. */
export function firstCostsOf(world: World, member: Member, order: FinanceFields & CostCenterFields): Business['costCenters'] | string {
  const { ConsumeReasonsId, ProjectCentreId, CostBelongInfo, CostCenterList } = order
  if (CostCenterList) {
    const members = CostCenterList.map(one => ({ passengerName: one.PassengerName, items: [{ selectName: one.CostCenterName }] }))
    return [{ modelName: '成本中心', members }]
  }
  // The newest forms have no finance rows, and send zeros.
  if (!(ConsumeReasonsId || ProjectCentreId) || !hasFinanceSystem(member)) return undefined

  const project = (id?: number) => projectsOf(world, member.enterprise).find(({ ProjectId }) => ProjectId === id)?.ProjectName
  const chosen = Object.entries({
    // The older order pages show the first as the cost centre.
    项目中心: project(ProjectCentreId),
    消费事由: financeReasons.find(({ id }) => id === ConsumeReasonsId)?.reason,
    费用归属部门: departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === CostBelongInfo?.DepartmentId)?.DepartmentName,
    // The second generation's forms have no row for it.
    费用归属项目: project(CostBelongInfo?.CostProjectId || ProjectCentreId),
  })
  const [missing] = chosen.find(([, name]) => !name) ?? []
  if (missing) return `${missing}不能为空`
  const passengerName = member.person.name
  return chosen.map(([modelName, selectName = '']) => ({ modelName, members: [{ passengerName, items: [{ selectName }] }] }))
}

answer(GetOverStandardReson, ({ ProductType }) =>
  okFields({ Resons: listedReasonsOf(Number(ProductType)).map(({ ReasonId, Reason }) => ({ ResonId: ReasonId, Reson: Reason })) }))
