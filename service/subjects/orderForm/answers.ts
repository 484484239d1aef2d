import { FinanceCostBelongInfo, getMyDepartmentsApi } from '../../../src/common/endpoints/orderForm/attribution'
import { answer, ok, refuse } from '../../machinery/answer'
import { departmentsOf } from '../members/departments'

/** Visitors of a channel share one account, whose department is not theirs to change. */
answer(getMyDepartmentsApi, (_, { member: { departments, enterprise } }) =>
  ok({ ...departments[0], IsCanChange: !enterprise.index.EnterpriseName.startsWith('渠道') }))

/** A project with an even id bears its own costs; any other leaves the choice to the booker. */
answer(FinanceCostBelongInfo, ({ bookMemberDepartId, projectId }, { member }) => {
  if (!bookMemberDepartId || !projectId) return refuse('请先选择预订部门和项目中心')
  const booking = departmentsOf(member.enterprise).find(({ DepartmentId }) => DepartmentId === bookMemberDepartId)
  const follows = Number(projectId % 2 === 0)
  const departCanEdit = booking && follows ? 0 : 1
  return ok({ departId: booking?.DepartmentId, departName: booking?.DepartmentName, departCanEdit, projectFollowProjectCenter: follows })
})
