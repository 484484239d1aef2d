/*
 * Answers who the signed-in member is from his account, counting an absent privilege flag as
 * false, and lets login initialisation succeed without data.
 */
import { GetCustomerIndexInfo, isPrivilegeStaffsApi } from '../../../src/common/endpoints/member/customerIndex'
import { loginInitApi } from '../../../src/common/endpoints/signIn/login'
import { answer, ok } from '../../machinery/answer'

answer(GetCustomerIndexInfo, (_, { member }) => ok({ Enterprise: member.enterprise.index, Customer: member.customer }))

answer(isPrivilegeStaffsApi, (_, { member }) => ok({ IsPrivilegeStaff: !!member.person.isPrivilegeStaff }))

answer(loginInitApi, () => ok())
