import { GetCustomerIndexInfo, isPrivilegeStaffsApi } from '../../../src/common/endpoints/member/customerIndex'
import { getCustomerBaseInfoListApi } from '../../../src/common/endpoints/member/profile'
import { loginInitApi } from '../../../src/common/endpoints/signIn/login'
import { answer, ok } from '../../machinery/answer'
import { membersOf } from './members'

answer(GetCustomerIndexInfo, (_, { member }) => ok({ Enterprise: member.enterprise.index, Customer: member.customer }))

answer(isPrivilegeStaffsApi, (_, { member }) => ok({ IsPrivilegeStaff: !!member.person.isPrivilegeStaff }))

/** Only members of the caller's own enterprise are returned. */
answer(getCustomerBaseInfoListApi, ({ CustomerIds }, { world, member }) => ok({
  CustomerBaseInfos: membersOf(world).all
    .filter(({ MemberId, enterprise }) => enterprise === member.enterprise && CustomerIds.includes(MemberId))
    .map(({ departments, person }) => ({ DepartmentInfoList: departments, Customer: { CustomerPhone: person.phone } })),
}))

answer(loginInitApi, () => ok())
