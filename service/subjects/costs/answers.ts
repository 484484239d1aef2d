import {
  costCenterCode,
  type CostItem,
  projectCenterCode,
  queryEnterpriseBelongApi,
  queryEnterpriseBelongPageApi,
} from '../../../src/common/endpoints/costs/costModules'
import { GetFinanceTripReason } from '../../../src/common/endpoints/costs/financeReasons'
import { AddProject, GetProjectExtList, type Project } from '../../../src/common/endpoints/costs/projects'
import { queryTripTitleApi } from '../../../src/common/endpoints/costs/tripTitles'
import { answer, ok, refuse } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import { costFieldsFor } from './costFields'
import { costCentersOf, financeReasons, projectsOf } from './records'

const asCostItem = ({ ProjectId, ProjectName }: Project): CostItem =>
  ({ id: ProjectId, selectCode: `PJ-${ProjectId}`, selectName: ProjectName })

answer(queryEnterpriseBelongApi, ({ queryTripList }, { world, member }) =>
  ok({ belongInfos: costFieldsFor(world, member.enterprise, queryTripList) }))

answer(queryEnterpriseBelongPageApi, ({ name, modelCode, otherDept, currentIndex, pageSize, selectedList }, { world, member }) => {
  const { enterprise } = member
  const offered = {
    [costCenterCode]: costCentersOf(enterprise).filter(({ selectExtend }) => otherDept || selectExtend!.endsWith(enterprise.department)),
    [projectCenterCode]: projectsOf(world, enterprise).map(asCostItem),
  }[modelCode] ?? []
  const rank = (item: CostItem) => Number(!selectedList.some(({ id }) => id === item.id))
  const found = offered
    .filter(({ selectName, selectCode }) => `${selectName}\n${selectCode}`.toLowerCase().includes(name.toLowerCase()))
    .sort((one, other) => rank(one) - rank(other))
  return ok({ list: pageOf(found, currentIndex, pageSize), total: found.length })
})

answer(GetProjectExtList, ({ KeyWord }, { world, member }) =>
  ok({ ProjectList: projectsOf(world, member.enterprise).filter(({ ProjectName }) => ProjectName.includes(KeyWord)) }))

const canAddProject = 44

answer(AddProject, (params, { world, member: { enterprise } }) => {
  const projects = projectsOf(world, enterprise)
  const ProjectName = params.ProjectName.trim()
  if (enterprise.configs[canAddProject] !== '1') return refuse('贵公司未开放添加项目')
  if (!ProjectName) return refuse('项目名称不能为空')
  if (projects.some(project => project.ProjectName === ProjectName)) return refuse('项目名称已存在')
  projects.unshift({ ProjectId: 301 + projects.length, ProjectName })
  return ok({ IsSuccess: true })
})

answer(GetFinanceTripReason, ({ reason, pageNum, pageSize }) =>
  ok({ records: pageOf(financeReasons.filter(one => one.reason.includes(reason)), pageNum, pageSize) }))

answer(queryTripTitleApi, ({ keyword = '' }, { member }) => {
  const titles = ['', '北京分公司', '深圳分公司', '（成都）研发中心'].map(branch => member.enterprise.index.EnterpriseName + branch)
  return ok(titles.filter(title => title.includes(keyword)))
})
