import { isPrivilegeStaffsApi } from '../endpoints/member/customerIndex'
import { getCustomerBaseInfoListApi } from '../endpoints/member/profile'
import { loginInitApi } from '../endpoints/signIn/login'
import { ask, askForMember, GetResultState } from '../request'
import { changeSettings, GetSettings } from '../settings'
import { useCommonStore } from '../store/common'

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

/** Whether the member books for everybody. Only his first check in a run waits for the service. */
export async function checkPrivilegeStaff(): Promise<boolean> {
  const { MemberInfo, isPrivilegeStaffs } = GetSettings()
  const isKnown = MemberInfo?.MemberId === knownMember
  const answer = askPrivilegeStaff()
  return isKnown ? isPrivilegeStaffs ?? answer : answer
}

async function askPrivilegeStaff() {
  const MemberId = signedInMember()
  const reply = await askForMember(isPrivilegeStaffsApi, {})
  if (!GetResultState(reply)) return false
  const { IsPrivilegeStaff } = reply!.Data
  changeSettings({ isPrivilegeStaffs: IsPrivilegeStaff })
  useCommonStore().setIsPrivilegeStaff(IsPrivilegeStaff)
  knownMember = MemberId
  return IsPrivilegeStaff
}

/** Tells the service that the member has signed in. */
export function loginInit() {
  void ask(loginInitApi, {})
}
