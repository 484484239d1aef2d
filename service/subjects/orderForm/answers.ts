import { FinanceCostBelongInfo, getMyDepartmentsApi } from '../../../src/common/endpoints/orderForm/attribution'
import { answer, ok, refuse } from '../../machinery/answer'

/** Visitors of a channel share one account, whose department is not theirs to change. */
answer(getMyDepartmentsApi, (_, { member: { departments, enterprise } }) =>
  ok({ ...departments[0], IsCanChange: !enterprise.index.EnterpriseName.startsWith('渠道') }))

/** A project with an even id bears its own costs; any other leaves the choice to the booker. */
answer(FinanceCostBelongInfo, ({ bookMemberDepartId, projectId }, { member }) => {
  if (!bookMemberDepartId || !projectId) return refuse('请先选择预订部门和项目中心')
  const own = member.departments.find(({ DepartmentId }) => DepartmentId === bookMemberDepartId)
  const follows = Number(projectId % 2 === 0)
  const departCanEdit = own && follows ? 0 : 1
  return ok({ departId: own?.DepartmentId, departName: own?.DepartmentName, departCanEdit, projectFollowProjectCenter: follows })
})
