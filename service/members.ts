/*
 * Answers the endpoints that tell the app about the member who asks and about colleagues. Each
 * handler takes the member from its context and wraps the reply with `ok`.
 */
import { commonEndpoints } from '../src/common/endpoints/common'
import { getCustomerBaseInfoListApi, isPrivilegeStaffsApi, loginInitApi } from '../src/common/endpoints/member'
import { answer, ok } from './answer'

answer(commonEndpoints.GetCustomerIndexInfo, (_, { member }) => ok({ Enterprise: member.enterprise.index, Customer: member.customer }))

// An absent flag is sent as false, not left out.
answer(isPrivilegeStaffsApi, (_, { member }) => ok({ IsPrivilegeStaff: !!member.person.isPrivilegeStaff }))

/** Colleagues only. */
answer(getCustomerBaseInfoListApi, ({ CustomerIds }, { world, member }) => ok({
  CustomerBaseInfos: world.members.all
    .filter(({ MemberId, enterprise }) => enterprise === member.enterprise && CustomerIds.includes(MemberId))
    .map(({ departments, person }) => ({ DepartmentInfoList: departments, Customer: { CustomerPhone: person.phone } })),
}))

answer(loginInitApi, () => ok())
