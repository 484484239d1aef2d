import {
  type EnterpriseEmployee,
  getBelongEnterpriseCustomerInfosApi,
  getBelongEnterprisesApi,
  registerBelongCustomerInfoApi,
} from '../../../src/common/endpoints/enterprise/employees'
import { answer, ok, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { type Member, membersOf } from '../members/members'
import { employeesOf } from './employees'

/** The account that the member has signed in with comes first. */
answer(getBelongEnterprisesApi, (_, { member, world }) => {
  const members = membersOf(world)
  const isOwn = ({ MemberId }: { MemberId: string }) => Number(MemberId === member.MemberId)
  const managerOf = (id: number) =>
    members.all.find(({ enterprise, customer }) => enterprise.index.EnterpriseId === id && customer.IsManage)
  return ok({
    Customers: members.signIn(member.person.phone).sort((a, b) => isOwn(b) - isOwn(a)).map((account) => {
      const manager = managerOf(account.EnterpriseId)
      return { ...account, ...(manager && { Manager: { ManagerName: manager.person.name, Phone: manager.person.phone } }) }
    }),
  })
})

const maskPhone = (phone: string) => phone.replace(/^(...)..../, '$1****')
const maskIdentityNo = (no = '') => no.replace(/^(....).+(....)$/, '$1**********$2')

const enterprisesOf = ({ person }: Member, world: World) =>
  membersOf(world).all.filter(member => member.person.phone === person.phone).map(({ enterprise }) => enterprise.index)

answer(getBelongEnterpriseCustomerInfosApi, ({ Key, Page: { Index, Size } }, { member, world }) => {
  const ids = enterprisesOf(member, world).map(({ EnterpriseId }) => EnterpriseId)
  const found = employeesOf(world)
    .filter(({ EnterpriseId, MemberName, Phone }) => ids.includes(EnterpriseId) && (MemberName.includes(Key) || Phone.includes(Key)))
    .map(employee => ({ ...employee, Phone: maskPhone(employee.Phone), IdentityNo: maskIdentityNo(employee.IdentityNo) }))
  const isPending = ({ MemberState }: EnterpriseEmployee) => MemberState === 0
  const confirmed = found.filter(employee => !isPending(employee))
  return ok({
    PendingEnterpriseCustomerInfos: found.filter(isPending),
    EnterpriseCustomerInfos: confirmed.slice((Index - 1) * Size, Index * Size),
    PageInfo: { PageNums: Math.ceil(confirmed.length / Size) },
  })
})

answer(registerBelongCustomerInfoApi, ({ EnterpriseId, Name, Phone, IdentityNo, ModifiedCustomerId }, { member, world }) => {
  const enterprise = enterprisesOf(member, world).find(own => own.EnterpriseId === EnterpriseId)
  const { IsManage, RoleInfoList } = member.customer
  const mayAdd = IsManage || RoleInfoList?.some(({ RoleName }) => RoleName === '销售')
  if (!enterprise || !(ModifiedCustomerId ? IsManage : mayAdd)) return refuse('您没有管理该企业员工的权限')

  const employees = employeesOf(world)
  const known = employees.find(({ MemberId }) => MemberId === ModifiedCustomerId)
  if (ModifiedCustomerId && !known) return refuse('该员工不存在')

  // A value that comes back still masked was not edited, so the stored one stays.
  const phone = known && Phone === maskPhone(known.Phone) ? known.Phone : Phone
  if (!/^1\d{10}$/.test(phone)) return refuse('请输入正确的手机号')
  if (employees.some(other => other !== known && other.EnterpriseId === EnterpriseId && other.Phone === phone)) return refuse('该手机号已是该企业员工')

  const fields = {
    MemberName: Name,
    EnterpriseId,
    EnterpriseName: enterprise.EnterpriseName,
    Phone: phone,
    IdentityNo: known && IdentityNo === maskIdentityNo(known.IdentityNo) ? known.IdentityNo : IdentityNo,
  }
  const id = employees.length + 1
  if (known) Object.assign(known, fields)
  else employees.unshift({ id, MemberId: `employee-${id}`, MemberState: 0, ...fields })
  return ok()
})
