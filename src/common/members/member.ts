import { forgetClosedPages, putAway } from '@/kit/draft'
import { currentPage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { $dataManager, forgetCachedData } from '../dataManager'
import { type GlobalData, resetGlobalData } from '../globalData'
import { loanItem } from './loan'
import { tellSignOut } from './onSignOut'
import { allBookingFlags, changeSettings, GetSettings, resetMemberInfo, SetSettings, type Settings } from '../settings'
import { resetStores } from '../store'
import { useCommonStore } from '../store/common'
import { useConfigStore } from '../store/config'
import { useHomeStore } from '../store/home'
import { pick } from '../utils/pick'

/**
 * What belongs to the phone, the edition or the way in, and so outlives a sign-out. Everything else is the member's and is
 * forgotten. The names stand here and not with their subjects, whose code may never have been loaded in this run.
 */
const outlivesSignOut = {
  settings: [
    // The edition and its service
    'webSiteUrl', 'currentApi', 'wmApiUrl', 'commonApiUrl', 'Version', 'platId', 'ServerPhone',
    'startConfigs', 'currentVersion', 'graygroupVersion', 'EnterpriseKey',
    // Sign-on state: a partner's next sign-on sends the last enterprise, and must not reuse a spent code
    'RefId', 'refId', 'EnterpriseId', 'corpId', 'TmpAuthCode',
    // The phone
    'MemberMac', 'PhoneType', 'authorizedPermissions', 'LastVersionTip', 'LineIndexTipId', 'extensionRegisterCount',
  ] satisfies (keyof Settings)[],
  globalData: [
    'isIphoneX', 'sessionId', 'sessionTime', 'clockLag', 'isSignOnRefused',
  ] satisfies (keyof GlobalData)[],
  stores: { root: ['loading', 'loadingtext'], common: ['enterpriseInfo', 'NvPopupShowNum'] },
  /** Keys of `$dataManager` and of the storage. */
  cache: ['HOLIDAYS', 'environment', '_wx_gzh_', 'clockLag', loanItem],
}

export const sessions = { ended: 0 }

/**
 * Ends the member's session on this phone and clears all of their data. Their pages wait for them, but for the one that is signing
 * somebody in.
 */
export function setCustomerNull({ isSigningIn = false } = {}) {
  sessions.ended++
  const signingIn = isSigningIn ? currentPage() : undefined
  putAway(page => page !== signingIn)
  forgetClosedPages()
  if (signingIn) signingIn.owner = undefined
  const store = useCommonStore()
  const { RefId, appkey, QuvexTraceId } = store.QuvexUserInfo

  SetSettings({
    ...pick(GetSettings(), outlivesSignOut.settings),
    MemberInfo: { CustomerName: '', EnterpriseId: 0 },
    isLogin: false,
    IsManage: 0,
    CompanyName: '',
    Customers: [],
    IsApprover: false,
    ...allBookingFlags(false),
    IsUploadTravelBusinessCertify: false,
    AccountBalance: 0,
    HotelAdvanceDay: 0,
    FlightAdvanceDay: 0,
    takeoutPeritted: null,
  })
  resetMemberInfo()
  resetGlobalData(outlivesSignOut.globalData)
  resetStores(outlivesSignOut.stores)
  forgetCachedData(outlivesSignOut.cache)
  phone.forgetSecrets().catch(console.error)
  tellSignOut()

  // A channel visitor's personal account goes with his session; the channel itself stays.
  if (QuvexTraceId) store.setQuvexUserInfo({ RefId, appkey, QuvexTraceId })
}

/** For a switch of accounts: keeps the searches, clears the roles and what the home pages have loaded. */
export function forgetEnterprise() {
  changeSettings({
    IsManage: 0,
    IsApprover: false,
    IsFinancial: false,
    RoleInfoList: [],
    isPrivilegeStaffs: undefined,
    departmentName: '',
    CustomerDepartmentList: undefined,
    IsUserNewExpense: undefined,
    isOpenBonusPoints: undefined,
    openFinanceSystem: undefined,
    trainTransferOpen: undefined,
    businessTripForTravelers: undefined,
    hideTravelBillInvoiceTitle: undefined,
    haveScgyModule: undefined,
    haveCompensation: undefined,
    needTravelBill: undefined,
    enterpriseContractStatus: undefined,
    BonuspointsSummary: undefined,
    HotelLastBookPersons: undefined,
  })
  const store = useCommonStore()
  store.setIsVeldraSale(false)
  store.setIsVeldraOnwer(false)
  store.setIsPrivilegeStaff(false)
  store.setHasErrorOrderCount(0)
  store.updateEnterpriseConfigInfo({ isOpenBonusPoints: 0 })
  store.setTravelBillCanChange(true)
  store.setSubsidyPermission()
  store.setNeedTravelFormVuex()
  useConfigStore().$reset()
  void $dataManager.removeCacheData('configure')
  useHomeStore().$reset()
}
