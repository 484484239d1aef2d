/*
 * Answers for the signed-in member's own profile: name and company, the person's other accounts,
 * the password, a bound mobile number and a request to close the account. The phone ties a
 * person's accounts together, and the password belongs to the phone as well. The bound number and
 * the closing request live in a separate part for each member, which the handlers change in place.
 */
import { randomBytes } from 'node:crypto'
import {
  BindingCustomerMobile,
  CancelAccount,
  CheckCustomerPhone,
  GetCustomerInfo,
  getMemberEnterpriseInfoApi,
} from '../../../src/common/endpoints/member/profile'
import { getLoginUserInfosApi, LoginOut } from '../../../src/common/endpoints/signIn/login'
import { EditPassword } from '../../../src/common/endpoints/signIn/password'
import { answer, ok, okFields, refuse } from '../../machinery/answer'
import type { World } from '../../machinery/world'
import { type Member, memberPart, membersOf } from '../members/members'
import { passwordsOf } from '../signIn/passwords'

/**
 * The kind of SMS code that proves a new number; a code sent for another purpose does not count.
 */
const newMobileCode = 8

/**
 * Later requests see a change only because the same object comes back for the same world and
 * member. An empty boundMobile means that none is bound.
 */
const profileOf = memberPart(() => ({ boundMobile: '', isCancelling: false }))
/**
 * Enterprise number and the last four digits of the phone: enterprise 1005 and a phone ending in
 * 0199 give "1005-0199".
 */
const workCodeOf = ({ enterprise, person }: Member) => `${enterprise.index.EnterpriseId}-${person.phone.slice(-4)}`
/**
 * Includes the member's own account, so the result is the full list for the person across
 * enterprises.
 */
const accountsOf = (world: World, { person }: Member) => membersOf(world).all.filter(other => other.person.phone === person.phone)

// A bound number is shown in place of the person's phone. Without a department, DepartmentName is
// undefined.
answer(GetCustomerInfo, (_, { world, member }) => okFields({
  Name: member.customer.CustomerName,
  DepartmentName: member.departments[0]?.DepartmentName,
  CompanyName: member.enterprise.index.EnterpriseName,
  Phone: profileOf(world, member).boundMobile || member.person.phone,
  WorkCode: workCodeOf(member),
}))

answer(getLoginUserInfosApi, (_, { world, member }) => ok({
  Customers: accountsOf(world, member).map((account) => {
    const { MemberId, Token, enterprise: { index: { EnterpriseId, EnterpriseName } } } = account
    return { EnterpriseId, EnterpriseName, MemberId, Token, WorkCode: workCodeOf(account) }
  }),
}))

answer(CheckCustomerPhone, (_, { member }) => ok({ IsHasPhone: member.customer.IsHasPhone }))

answer(getMemberEnterpriseInfoApi, (_, { member: { enterprise: { index } } }) =>
  ok({ enterpriseId: index.EnterpriseId, enterpriseName: index.EnterpriseName }))

answer(LoginOut, () => ok())

// Only notes the request, and the account goes on working. A second request is refused.
answer(CancelAccount, (_, { world, member }) => {
  const profile = profileOf(world, member)
  if (profile.isCancelling) return refuse('您已提交过注销申请，请等待客服联系')
  profile.isCancelling = true
  return ok()
})

/** A new password ends every session of the person. */
answer(EditPassword, ({ passwordo, password }, { world, member }) => {
  const passwords = passwordsOf(world)
  // Both checks come before any change, so a refusal leaves the password and all tokens as they
  // were.
  if (!passwords.isRight(member.person.phone, passwordo)) return refuse('旧密码不正确')
  if (password.length < 6 || password.length > 18) return refuse('密码须为6-18位')
  passwords.set(member.person.phone, password)
  // Every account of the person gets a token of its own, including the one that made this request,
  // so the app has to sign in again.
  for (const account of accountsOf(world, member)) account.Token = randomBytes(16).toString('hex')
  return ok()
})

answer(BindingCustomerMobile, ({ Mobile, Code }, { world, member }) => {
  // The code is taken before the other checks. What fails after it is answered as ok with
  // IsSuccess false and a message, not as a refusal.
  if (!world.sms.takeCode(Mobile, newMobileCode, Code)) return refuse('验证码错误或已失效')
  const profile = profileOf(world, member)
  if (profile.boundMobile) return ok({ IsSuccess: false, ErrMsg: '您已绑定手机号，不可更改' })
  // The person's own phone is naturally known already, so it is exempt; any other member's phone
  // is not.
  if (Mobile !== member.person.phone && membersOf(world).knows(Mobile)) return ok({ IsSuccess: false, ErrMsg: '该手机号已被其他账号绑定' })
  profile.boundMobile = Mobile
  // Keeps CheckCustomerPhone in step, which reads this flag and not boundMobile.
  member.customer.IsHasPhone = true
  return ok({ IsSuccess: true })
})
