import { isSameId } from '@/common/endpoint'
import {
  compensationBusinessId,
  costBillBusinessId,
  getBusinessStatusByBusinessIdsApi,
  scgyBusinessId,
} from '@/common/endpoints/enterprise/config'
import { SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import { getTravelSubsidyPatternConfigApi } from '@/common/endpoints/subsidies/subsidies'
import { Toast } from '@/common/feedback'
import { question } from '@/common/members/answers'
import { succeeded } from '@/common/refusals'
import { askForMember, GetResultState, messageOf } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'

declare module '@/common/settings' {
  interface Settings {
    /** The enterprise's expense module is open. */
    needTravelBill?: boolean
    /** It pays travel subsidies. */
    haveCompensation?: boolean
  }
}

/** Which modules the enterprise has open. */
export const getEnterpriseConfigs = question('haveScgyModule', async () => {
  const ids = [costBillBusinessId, compensationBusinessId, scgyBusinessId]
  const { data = [] } = succeeded(await askForMember(getBusinessStatusByBusinessIdsApi, ids))
  const isOpen = (id: number) => data.some(({ businessId, openStatus }) => isSameId(businessId, id) && openStatus)
  const haveCompensation = isOpen(compensationBusinessId)
  changeSettings({ needTravelBill: isOpen(costBillBusinessId), haveCompensation, haveScgyModule: isOpen(scgyBusinessId) })
  if (haveCompensation) void getSubsidyPermission().then(reply => GetResultState(reply) || Toast(messageOf(reply, '')))
})

/** Asks whether the member's subsidies come as monthly reports. Until the service has told, that is unknown. */
export async function getSubsidyPermission() {
  const common = useCommonStore()
  common.setSubsidyPermission()
  const reply = await askForMember(getTravelSubsidyPatternConfigApi, {})
  if (GetResultState(reply)) common.setSubsidyPermission(reply!.data.generativeRule === 2)
  return reply
}

/** The member's first department. */
export async function getDepartmentList(): Promise<boolean> {
  const reply = await askForMember(SearchDepartmentOrProject, { Type: 1, Page: { Index: 1, Size: 15 } })
  if (!GetResultState(reply)) return false
  changeSettings({ departmentName: reply!.DepartmentList?.[0]?.DepartmentName ?? '' })
  return true
}
