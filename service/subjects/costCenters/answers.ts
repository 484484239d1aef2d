import { GetProjectAttributionList } from '../../../src/common/endpoints/costs/projects'
import { deptAvailableList, GetMyCostCenter, SearchDepartmentOrProject } from '../../../src/common/endpoints/enterprise/costCenters'
import { answer, ok, okFields } from '../../machinery/answer'
import { pageOf } from '../../machinery/paging'
import type { World } from '../../machinery/world'
import { projectsOf } from '../costs/records'
import { departmentsOf } from '../members/departments'
import type { Member } from '../members/members'
import { projectAttributions } from './records'

const [departments, projects] = [1, 2]
const canAddProject = 44

const ownDepartments = (member: Member) =>
  departmentsOf(member.enterprise).filter(({ DepartmentId }) => member.departments.some(own => own.DepartmentId === DepartmentId))

const projectsWith = (world: World, { enterprise }: Member, keyword: string) => projectsOf(world, enterprise)
  .filter(({ ProjectName }) => ProjectName.includes(keyword))
  .map(one => ({ ...one, CostCenterType: projects }))

answer(SearchDepartmentOrProject, ({ Type, KeyWord = '', CustomerId, Page }, { world, member }) => {
  const { Index, Size } = Page ?? { Index: 1, Size: 15 }
  const offered = CustomerId ? ownDepartments(member) : departmentsOf(member.enterprise)
  const DepartmentList = Type === departments ? offered.filter(({ DepartmentName }) => DepartmentName.includes(KeyWord)) : []
  const ProjectList = Type === projects ? projectsWith(world, member, KeyWord) : []
  return okFields({
    DepartmentList: pageOf(DepartmentList, Index, Size),
    ProjectList: pageOf(ProjectList, Index, Size),
    PageInfo: { Index, Size, Amount: Math.ceil((DepartmentList.length + ProjectList.length) / Size) || 1 },
  })
})

/** Only where the members add projects do they belong to any; the others have their department as their one cost centre. */
answer(GetMyCostCenter, ({ KeyWord, Type }, { world, member }) => okFields({
  DepartmentList: Type === projects ? [] : ownDepartments(member),
  ProjectList: Type !== departments && member.enterprise.configs[canAddProject] ? projectsWith(world, member, KeyWord) : [],
}))

answer(deptAvailableList, ({ keyword = '' }, { member }) => ok(departmentsOf(member.enterprise)
  .filter(({ DepartmentName }) => DepartmentName.includes(keyword))
  .map(({ DepartmentId, DepartmentName, PathName }) => ({ deptId: DepartmentId, deptName: DepartmentName, pathName: PathName }))))

answer(GetProjectAttributionList, ({ name }) => ok({ List: projectAttributions.filter(({ ShowName }) => ShowName.includes(name)) }))
