import type { EnterpriseEmployee } from '../../../src/common/endpoints/enterprise/employees'
import { worldPart } from '../../machinery/world'
import { enterprisesOf } from '../members/enterprises'
import { people } from '../members/people'

/** The first ones are also members who can sign in. */
const staff = [
  people.approver,
  people.traveller,
  people.sales,
  people.owner,
  people.noHotels,
  people.privileged,
  people.expiring,
  { name: '韩雪', phone: '13900000011' },
  { name: '罗一舟', phone: '13900000012' },
  { name: '邓子墨', phone: '13900000013' },
  { name: '曹思远', phone: '13900000014' },
]

/** The employee list that an enterprise's travel managers see. */
export const employeesOf = worldPart((world) => {
  const { EnterpriseId, EnterpriseName } = enterprisesOf(world).jiangpan.index
  return staff.map(({ name, phone }, index): EnterpriseEmployee => ({
    id: index + 1,
    MemberId: `employee-${index + 1}`,
    MemberName: name,
    MemberState: 1,
    EnterpriseId,
    EnterpriseName,
    Phone: phone,
    // Every fourth employee has no identity number.
    IdentityNo: index % 4 === 3 ? '' : `31010119${80 + index}0312${1000 + 37 * index}`,
  }))
})
