import { isPrivilegeStaffsApi } from '../endpoints/member/customerIndex'
import { getCustomerBaseInfoListApi } from '../endpoints/member/profile'
import { loginInitApi } from '../endpoints/signIn/login'
import { succeeded } from '../refusals'
import { ask, askForMember, GetResultState } from '../request'
import { changeSettings, GetSettings } from '../settings'
import { isKnown, question } from './answers'

const signedInMember = () => GetSettings().MemberInfo?.MemberId

/** Refreshes the member's departments and phone number. */
export async function refreshCustomerBaseInfo() {
  const MemberId = signedInMember()
  if (!MemberId) return
  const reply = await askForMember(getCustomerBaseInfoListApi, { CustomerIds: [MemberId] })
  const info = GetResultState(reply) && reply!.Data.CustomerBaseInfos?.[0]
  if (!info) return
  changeSettings({ CustomerDepartmentList: info.DepartmentInfoList ?? [], phone: info.Customer?.CustomerPhone ?? '' })
}

/** The member for whom `isPrivilegeStaffs` has been fetched in this run. */
let knownMember: string | null | undefined = null

/** Asks whether the member books for everybody. */
export const askPrivilegeStaff = question('isPrivilegeStaffs', async () => {
  const MemberId = signedInMember()
  const { IsPrivilegeStaff } = succeeded(await askForMember(isPrivilegeStaffsApi, {})).Data
  changeSettings({ isPrivilegeStaffs: IsPrivilegeStaff })
  knownMember = MemberId
})

/** False also where it is not known. Only his first check in a run waits for the service. */
export async function checkPrivilegeStaff(): Promise<boolean> {
  const isTold = signedInMember() === knownMember
  const answer = askPrivilegeStaff()
  if (!isTold || !isKnown(askPrivilegeStaff)) await answer
  return !!GetSettings().isPrivilegeStaffs
}

/** Tells the service that the member has signed in. */
export function loginInit() {
  void ask(loginInitApi, {})
}
