import { covering } from '@/kit/cover'
import { type TripCheckParams, validateTripFormIsEqualDateAndStart } from '../endpoints/applications/applications'
import { Toast } from '../feedback'
import { whenKnown } from '../members/answers'
import { getCustomerIndexInfo } from '../members/customer'
import { askPrivilegeStaff, checkPrivilegeStaff } from '../members/memberExtras'
import { $request } from '../request'
import { useCommonStore } from '../store/common'

/** Whether a business search may open its list: some enterprises want a travel application first, and one that covers the search. */
export async function checkTravelFormBeforeSearch(
  search: Omit<TripCheckParams, 'ExternalIdList' | 'IsAll'>,
  ProcessInstanceId: string,
): Promise<boolean> {
  const settings = await whenKnown(getCustomerIndexInfo, settings => settings)
  if (!settings) return false
  const isWanted = useCommonStore().needTravelFormVuex === 2 && settings.IsNeedTravelBusinessOrderBefore === 1
  if (!isWanted || await checkPrivilegeStaff()) return true
  if (!ProcessInstanceId) {
    const isPrivileged = await whenKnown(askPrivilegeStaff, ({ isPrivilegeStaffs }) => !!isPrivilegeStaffs)
    if (isPrivileged === false) Toast('请选择出差单')
    return !!isPrivileged
  }

  const params = { ...search, ExternalIdList: [ProcessInstanceId], IsAll: true }
  const { Data } = await covering(() => $request({ apiName: validateTripFormIsEqualDateAndStart, params }))
  if (!Data.IsCanBooking) Toast(Data.MatchErrorTips)
  return Data.IsCanBooking
}
