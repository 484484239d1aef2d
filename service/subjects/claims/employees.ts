import { GetIsShowProjectAttribution } from '../../../src/common/endpoints/bills/reimbursements'
import { type Employee, SearchStuffAndDepartment } from '../../../src/common/endpoints/enterprise/costCenters'
import { answer, ok, okFields } from '../../machinery/answer'
import { switchesOf } from '../billForms/offers'
import type { Caller } from '../billForms/submit'
import { membersOf } from '../members/members'
import { colleagueIdAt, colleagues } from '../travellers/staff'

/** The one department whose costs belong to no project. */
const administration = { DepartmentId: 14, DepartmentName: '行政部' }

export const fellowMembers = ({ world, member }: Caller) =>
  membersOf(world).all.filter(({ enterprise }) => enterprise === member.enterprise)

/** Everybody for whom a claim can be written. */
export const employeesOf = (caller: Caller): Employee[] => [
  ...fellowMembers(caller).map(({ MemberId, person, departments }) =>
    ({ Id: MemberId, Name: person.name, WorkCode: `G${person.phone.slice(-4)}`, ...departments[0]! })),
  ...colleagues.map(({ CustomerName }, index) => ({ Id: colleagueIdAt(index), Name: CustomerName, ...administration })),
]

answer(SearchStuffAndDepartment, ({ Key }, caller) =>
  okFields({ Result: { StuffList: employeesOf(caller).filter(({ Name }) => Name.includes(Key)) } }))

answer(GetIsShowProjectAttribution, ({ departmentName }, { world, member }) =>
  ok({ IsShowProjectAttribution: switchesOf(world, member).IsShowProject && departmentName !== administration.DepartmentName }))
