import { allBookingFlags, changeSettings, CustomerJurisdiction } from './settings'
import { useCommonStore } from './store/common'

/** Ends the member's session on this phone. */
export function setCustomerNull() {
  CustomerJurisdiction.CanUse = false
  CustomerJurisdiction.IsManage = 0
  changeSettings({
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
  forgetPersonalAccount()
}

/** A channel visitor's personal account goes with his session; the channel itself stays. */
function forgetPersonalAccount() {
  const store = useCommonStore()
  const { RefId, appkey, QuvexTraceId } = store.QuvexUserInfo
  store.resetQuvexUserInfo()
  if (QuvexTraceId) store.setQuvexUserInfo({ RefId, appkey, QuvexTraceId })
}
