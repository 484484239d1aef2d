import {
  costCenterCode,
  type CostGroup,
  type CostLine,
  type CostTrip,
  projectCenterCode,
} from '../../../src/common/endpoints/costs/costModules'
import type { World } from '../../machinery/world'
import { applicationWithId } from '../applications/applications'
import { type Enterprise, enterprisesOf } from '../members/enterprises'
import { clientWork, costCentersOf } from './records'

export function costFieldsFor(world: World, enterprise: Enterprise, trips: CostTrip[]): CostGroup[] {
  if (enterprise === enterprisesOf(world).changning) return []
  const centers = costCentersOf(enterprise)
  const centerOf = ({ tripExternalId }: CostTrip) => centers[applicationWithId(world, tripExternalId)?.chargedTo ?? 0]!
  const lines = (line: (trip: CostTrip) => Partial<CostLine>) => trips.map((trip): CostLine =>
    ({ memberId: trip.memberId ?? '', memberName: trip.passengerName, items: [], canEdit: true, ...line(trip) }))

  return [
    {
      modelCode: costCenterCode,
      modelName: '成本中心',
      type: 'select',
      // An outside guest travels at the booker's cost.
      members: lines(trip => ({ items: [centerOf(trip)], isRequire: true, otherDept: true, canEdit: !!trip.memberId, centerType: 0 })),
    },
    {
      modelCode: 'client',
      modelName: '客户',
      placeholder: '客户名称',
      type: 'input',
      dependencies: [costCenterCode],
      valueDependencies: [clientWork],
      members: lines(() => ({ isRequire: true })),
    },
    { modelCode: projectCenterCode, modelName: '项目中心', type: 'select', members: lines(() => ({ multiSelect: true })) },
    {
      modelCode: 'budget',
      modelName: '预算科目',
      type: 'select',
      isHide: true,
      members: lines(trip => ({ canEdit: false, items: [{ id: 1, selectName: trip.costCenterCode === clientWork ? '项目成本' : '差旅费' }] })),
    },
  ]
}

/** Why an order cannot be taken with these fields. */
export function objectionToCosts(groups?: CostGroup[] | null) {
  const gap = groups?.find(({ isHide, members }) => !isHide && members.some(({ isRequire, items }) => isRequire && !items[0]?.selectName))
  return gap && `${gap.modelName}不能为空`
}

/** The fields as an order keeps them: those that were filled. */
export function asOrderCosts(groups?: CostGroup[] | null) {
  return (groups ?? [])
    .filter(({ isHide }) => !isHide)
    .map(({ modelName, members }) => ({
      modelName,
      members: members
        .filter(({ items }) => items[0]?.selectName)
        .map(({ memberName = '', items }) => ({ passengerName: memberName, items: items.map(({ selectName = '' }) => ({ selectName })) })),
    }))
    .filter(({ members }) => members.length)
}
