import type { CostItem } from '../../../src/common/endpoints/costs/costModules'
import type { FinanceReason } from '../../../src/common/endpoints/costs/financeReasons'
import type { Project } from '../../../src/common/endpoints/costs/projects'
import { type World, worldPart } from '../../machinery/world'
import type { Application } from '../applications/applications'
import type { Enterprise } from '../members/enterprises'

/** Whoever books on it has to name the client. */
export const clientWork = 'CC-102'

const regions = ['华东', '华北', '华南', '华中', '西南', '西北', '东北']
const otherCenters = regions.flatMap(region => ['销售', '交付', '市场'].map(work => [`${region}${work}`, `${region}大区/${work}部`] as const))

/** The first is everybody's own; with the next two it belongs to the member's department. */
export function costCentersOf({ index: { EnterpriseName }, department }: Enterprise): CostItem[] {
  const own = ['日常差旅', '客户项目', '培训与会议'].map(name => [name, department] as const)
  return [...own, ...otherCenters].map(([selectName, path], index) =>
    ({ id: 101 + index, selectCode: `CC-${101 + index}`, selectName, selectExtend: `${EnterpriseName}/${path}` }))
}

const projectNames = ['智慧园区一期', '智慧园区二期', 'ERP升级', '华东门店改造', '年度客户大会', '海外市场调研（东南亚）']
const projectLists = worldPart(() => new Map<Enterprise, Project[]>())

export function projectsOf(world: World, enterprise: Enterprise): Project[] {
  const lists = projectLists(world)
  if (!lists.has(enterprise)) lists.set(enterprise, projectNames.map((ProjectName, index) => ({ ProjectId: 301 + index, ProjectName })))
  return lists.get(enterprise)!
}

/** The project to which an application is charged, where it has one. */
export function projectCenterOf(world: World, enterprise: Enterprise, { chargedTo }: Partial<Application> = {}) {
  const project = chargedTo === undefined ? undefined : projectsOf(world, enterprise)[chargedTo]
  return project && { CostCenterId: project.ProjectId, CostCenterName: project.ProjectName, CostCenterType: 2 }
}

export const financeReasons: FinanceReason[] = [
  ...['客户拜访', '项目实施', '售前支持', '售后服务', '商务谈判', '合同签署', '供应商考察', '门店巡检', '市场调研'],
  ...['参加展会', '行业会议', '内部会议', '培训学习', '校园招聘', '审计盘点', '设备验收', '异地支援', '其他公务'],
].map((reason, index) => ({ id: 501 + index, reason }))
