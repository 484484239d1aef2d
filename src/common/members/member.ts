import { forgetClosedPages, putAway } from '@/kit/draft'
import { awaitedUser, currentPage, forgetParameter, pages } from '@/kit/page'
import { phone } from '@/kit/phone'
import { $dataManager, forgetCachedData } from '../dataManager'
import { resetGlobalData } from '../globalData'
import { loanItem } from './loan'
import { tellSignOut } from './onSignOut'
import { lastMark, sessions } from './sessions'
import { allBookingFlags, changeSettings, GetSettings, SetSettings, type Settings } from '../settings'
import { ofEnterprise, ofPhone } from '../scopes'
import { isListed, resetStores } from '../store'
import { useCommonStore } from '../store/common'
import { passSearchOn } from '../trip'
import { pick } from '../utils/pick'

/** Keys of `$dataManager` and of the storage that are the phone's. */
const lastingItems = ['HOLIDAYS', 'environment', '_wx_gzh_', 'clockLag', loanItem]
/** Those without which waiting pages would not be as the member has left them. */
const awaitedItems = ['unsent', 'savedTravellers']

const newRecord = (): Settings => ({
  MemberInfo: { CustomerName: '', EnterpriseId: 0 },
  isLogin: false,
  IsManage: 0,
  RoleInfoList: [],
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

/**
 * An answered code is spent. Left in the address, it would look new after a reload, and its refusal would sign out whoever has signed in
 * since.
 */
export function forgetSignOnCode() {
  for (const name of ['TmpAuthCode', 'ekbCode', 'ticket', 'code']) forgetParameter(name)
}

/**
 * Ends the member's session on this phone and clears all of their data. Their pages wait for them, but for the one that is signing
 * somebody in.
 */
export function setCustomerNull({ isSigningIn = false } = {}) {
  sessions.ended++
  if (!isSigningIn) sessions.signOn = undefined
  const signingIn = isSigningIn ? currentPage() : undefined
  putAway(page => page !== signingIn)
  forgetClosedPages()
  if (signingIn) signingIn.owner = undefined
  const store = useCommonStore()
  const { RefId, appkey, QuvexTraceId } = store.QuvexUserInfo

  const isAwaited = !!awaitedUser()
  // Who signs in again still waits for his driver.
  const { calledRides } = isAwaited ? GetSettings() : {}
  SetSettings({ ...pick(GetSettings(), ofPhone.settings), ...newRecord(), calledRides, lastAccount: lastMark() })
  passSearchOn(pages.filter(({ owner }) => !owner))
  resetGlobalData(ofPhone.globalData)
  resetStores(isListed(ofPhone.stores))
  forgetCachedData(isAwaited ? [...lastingItems, ...awaitedItems] : lastingItems)
  phone.forgetSecrets().catch(console.error)
  tellSignOut()

  // A channel visitor's personal account goes with his session; the channel itself stays.
  if (QuvexTraceId) store.setQuvexUserInfo({ RefId, appkey, QuvexTraceId })
}

/** For a switch of accounts. The searches stay. */
export function forgetEnterprise() {
  changeSettings((settings) => {
    for (const field of ofEnterprise.settings) delete settings[field]
    Object.assign(settings, pick(newRecord(), ofEnterprise.settings))
  })
  const isEnterprises = isListed(ofEnterprise.stores)
  resetStores((id, field) => !isEnterprises(id, field))
  for (const key of ofEnterprise.cache) void $dataManager.removeCacheData(key)
}
