import type { EnterpriseEmployee } from '../../src/common/endpoints/member'
import type { Enterprises } from './enterprises'
import { people } from './members'

/** Some can sign in, too. */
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

/** Those who manage an enterprise's travel see them all, page by page. */
export const createEmployees = ({ jiangpan: { index: { EnterpriseId, EnterpriseName } } }: Enterprises) =>
  staff.map(({ name, phone }, index): EnterpriseEmployee => ({
    id: index + 1,
    MemberId: `employee-${index + 1}`,
    MemberName: name,
    MemberState: 1,
    EnterpriseId,
    EnterpriseName,
    Phone: phone,
    // Not everybody has told his.
    IdentityNo: index % 4 === 3 ? '' : `31010119${80 + index}0312${1000 + 37 * index}`,
  }))
