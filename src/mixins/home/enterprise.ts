import {
  compensationBusinessId,
  costBillBusinessId,
  getBusinessStatusByBusinessIdsApi,
  scgyBusinessId,
} from '@/common/endpoints/enterprise/config'
import { SearchDepartmentOrProject } from '@/common/endpoints/enterprise/costCenters'
import type { CustomerIndexReply } from '@/common/endpoints/member/customerIndex'
import { getTravelSubsidyPatternConfigApi } from '@/common/endpoints/subsidies/subsidies'
import { Toast } from '@/common/feedback'
import { getCustomerIndex } from '@/common/members/login'
import { askForMember, GetResultState, messageOf } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useHomeStore } from '@/common/store/home'

/** A supplier's membership that members may bind. */
interface SupplierBinding {
  /** 2 Ctrip, 10 Huazhu, 13 Meituan */
  SupplierType: number
  CanSupplierMemberContrast: boolean
  IsSupportBindingMember: boolean
  /** This member has bound it. */
  IsSupplierMemberContrast: boolean
}

declare module '@/common/settings' {
  interface Settings {
    /** The enterprise's expense module is open. */
    needTravelBill?: boolean
    /** It pays travel subsidies. */
    haveCompensation?: boolean
    binCompanyInfos?: SupplierBinding[]
  }
}

// What the service says about the member's enterprise. Each answer goes into the settings record and the stores, where
// every page finds it; each function tells whether there was one.

/** Fetches the member's permissions. A refusal is shown, and disables the home's entries until the next answer. */
export async function getCustomerIndexInfo(): Promise<boolean> {
  const reply = await getCustomerIndex()
  if (!reply) return false
  const isKnown = GetResultState(reply)
  useHomeStore().setHome({ customerError: isKnown ? '' : reply.Msg || '暂时无法使用，请稍后重试' })
  if (isKnown) setBindInfo(reply.Data)
  else Toast(useHomeStore().customerError)
  return isKnown
}

/** For pages that may open before any home page: fetches the member's data only if it is missing. */
export async function getUnknownMember() {
  const { isLogin, MemberInfo } = GetSettings()
  if (isLogin && !MemberInfo?.CustomerName) await getCustomerIndexInfo()
}

function setBindInfo({ Enterprise, Customer }: CustomerIndexReply['Data']) {
  changeSettings({
    binCompanyInfos: (Enterprise.CanSupplierMemberContrasts ?? []).map(supplier => ({
      ...supplier,
      IsSupplierMemberContrast: !!Customer.IsSupplierMemberContrasts
        ?.some(({ SupplierType, IsSupplierMemberContrast }) => SupplierType === supplier.SupplierType && IsSupplierMemberContrast),
    })),
  })
}

/** Which modules the enterprise has open. */
export async function getEnterpriseConfigs(): Promise<boolean> {
  const reply = await askForMember(getBusinessStatusByBusinessIdsApi, [costBillBusinessId, compensationBusinessId, scgyBusinessId])
  if (!GetResultState(reply)) return false
  const isOpen = (id: number) => reply!.data.some(({ businessId, openStatus }) => businessId === id && openStatus)
  const haveCompensation = isOpen(compensationBusinessId)
  changeSettings({ needTravelBill: isOpen(costBillBusinessId), haveCompensation, haveScgyModule: isOpen(scgyBusinessId) })
  if (haveCompensation) void getSubsidyPermission().then(reply => GetResultState(reply) || Toast(messageOf(reply)))
  return true
}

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
