import type { GlobalData } from './globalData'
import type { Settings, TripTerms } from './settings'
import type { useCommonStore } from './store/common'
import type { useConfigStore } from './store/config'
import type { useHomeStore } from './store/home'
import type { useIndexCarStore } from './store/indexCar'
import type { useIndexHotelStore } from './store/indexHotel'

type State<Use extends () => { $state: object }> = ReturnType<Use>['$state']
interface Stores {
  common: State<typeof useCommonStore>
  config: State<typeof useConfigStore>
  home: State<typeof useHomeStore>
  indexCar: State<typeof useIndexCarStore>
  indexHotel: State<typeof useIndexHotelStore>
}
type StoreFields = { [Id in keyof Stores]?: (keyof Stores[Id])[] }

/**
 * Whose each lasting value is, and so when it ends. A field of the record, of `globalData` or of a store that outlives the app has one
 * scope, or nothing compiles. The names stand here and not with their subjects, whose code may never have been loaded in this run.
 */

/** What pages share as they do a search, since web pages read it too, or a page below. All else is a `gift`. */
export const ofPage = {
  settings: [
    // Where an outside pay link's cashier leads back to, and its visitor
    'htOrderDetailUrl', 'WXCode',
    // A ride, and what a web page is opened with
    'ride', 'carPageVisit', 'carWebUrl', 'expriessUrl', 'isCallingAtDidi', 'webUrl', 'isAtMealPartner',
    // Back from a hotel; a booked flight's new day, which is chosen on its page and on the list over that
    'isHotelDetailBack', 'changeFlightDate',
  ] satisfies (keyof Settings)[],
  /** Back on a page, it is again as that page has known it. */
  stores: {
    indexCar: ['carUseTimeInfo', 'startPlaceInfo', 'startPlaceCityInfo', 'endPlaceInfo', 'endPlaceCityInfo', 'locationInfo'],
  } satisfies StoreFields,
}

/** The last search. Pages that open from one another share it; an order form keeps its own. */
export const ofSearch = [
  'HotelSearchData', 'internationalHotelSearchData', 'isInternationalHotel', 'TrainTypeIndex', 'tapDepat', 'tapArrive',
  'DepartDateTrainJson', 'DepartDateFlightJson', 'backDepartDateFlightJson', 'depAddressData', 'arrAddressData',
  'depAddressDataInternational', 'arrAddressDataInternational',
] satisfies (keyof Settings)[]

/** Besides, a ride's page keeps these itself. */
export const ofRide = ['mainInfo', 'positionDetail'] satisfies (keyof State<typeof useIndexCarStore>)[]

/** What the enterprise allows and has open, and what the member is there. Each is asked anew after a switch; until then it is unknown. */
export const ofEnterprise = {
  settings: [
    'IsManage', 'IsApprover', 'IsFinancial', 'RoleInfoList', 'isPrivilegeStaffs', 'departmentName', 'CustomerDepartmentList',
    // What he may book
    'IsPermittedUseCar', 'IsPermittedUseCarTemp', 'IsPermittedUseCarWork', 'IsPermittedBookHotel', 'IsPermittedBookInternationalHotel',
    'IsPermittedBookFlight', 'IsPermittedBookTrain', 'IsPermittedBookInternationalFlight', 'takeoutPeritted', 'FlightCanNotBookingMsg',
    'CarCanNotBookingMsg', 'HotelCanNotBookingMsg', 'InternationalHotelCanNotBookingMsg', 'InternationalFlightCanNotBookingMsg',
    'TrainCanNotBookingMsg', 'WaimaiCanNotBookingMsg', 'HotelAdvanceDay', 'FlightAdvanceDay', 'IsZorvelTravelStandard',
    'CustomerNeedTravelForm', 'needTravelForm', 'IsNeedTravelBusinessOrderBefore', 'IsUploadTravelBusinessCertify',
    // Bills and modules
    'IsCanValidateBill', 'DebitType', 'AccountBalance', 'IsUserNewExpense', 'openFinanceSystem', 'trainTransferOpen',
    'businessTripForTravelers', 'hideTravelBillInvoiceTitle', 'haveScgyModule', 'haveCompensation', 'needTravelBill', 'binCompanyInfos',
    // The invoice titles are his account's
    'invoiceTitle',
    // Points
    'isOpenBonusPoints', 'BonusPointsEnterpriseStatus', 'BonusPointsUseCarLimited', 'IsOpenBounusMall', 'BonuspointsSummary',
    // Paying by Alipay
    'enterpriseContractStatus', 'enterpriseOpenStatus', 'tripayIsInvite', 'tripayMessage', 'tripaySignStatus', 'personalBindStatus',
    'isWriteReason', 'isWriteReasonRequiredInfo',
  ] satisfies (keyof Settings)[],
  stores: {
    common: [
      'hasSubsidyPermission', 'travelBillCanChange', 'hasErrorOrderCount', 'needTravelFormVuex', 'isVeldraSale', 'isVeldraOnwer',
    ],
    config: ['appConfig'],
    home: [
      'customerError', 'dailogTip', 'orderList', 'extendOrderList', 'accountBook', 'accountBookFailure', 'rewardTotal', 'monthRewards',
    ],
    indexHotel: ['savingBonusRuleInfo', 'savingBonusCity'],
  } satisfies StoreFields,
  cache: ['configure'],
}

/** What belongs to the phone, the edition or the way in, and so outlives a sign-out. */
export const ofPhone = {
  settings: [
    // The edition and its service
    'webSiteUrl', 'currentApi', 'wmApiUrl', 'commonApiUrl', 'Version', 'platId', 'ServerPhone',
    'startConfigs', 'currentVersion', 'graygroupVersion', 'EnterpriseKey',
    // Sign-on state: a partner's next sign-on sends the last enterprise, and must not reuse a spent code
    'RefId', 'refId', 'EnterpriseId', 'corpId', 'TmpAuthCode', 'lastAccount',
    // The phone
    'MemberMac', 'PhoneType', 'authorizedPermissions', 'LastVersionTip', 'LineIndexTipId', 'extensionRegisterCount',
    // Whoever signs in again must not order or pay twice
    'ordersUnderWay',
  ] satisfies (keyof Settings)[],
  globalData: ['sessionId', 'clockLag'] satisfies (keyof GlobalData)[],
  stores: { common: ['enterpriseInfo', 'NvPopupShowNum'] } satisfies StoreFields,
}

/** Everything else is the member's, or what he has at hand in this run, and ends when he signs out. */
interface OfMember {
  settings:
    | 'isLogin' | 'MemberInfo' | 'Customers' | 'CompanyName' | 'MemberName' | 'phone' | 'IsHasPhone'
    | 'SinglePointLoginProductType' | 'HotelSearchDataTemp' | 'HotelBusinessHistoryData' | 'internationalHotelBusinessHistoryData'
    | 'VeldraHotelBusinessHistoryData' | 'feizhuBindSuccess' | 'historyCityList1' | 'calledRides'
    | 'payToken' | 'payOrderNo' | 'payState' | 'posiRecordListN' | 'CustomerName' | 'rememberDidiNotShow'
    | 'huaZhuPopupTimes' | 'ToPage' | 'ToOrderDetailSerialNo' | 'journeyBizNo' | 'selectedCity1' | 'account12306' | 'IsChangeRebuy'
    | 'isRailAccountUnknown' | 'accountName' | 'identityType' | 'login12306_redirectUrl' | 'billHistoryList' | 'carMapDetailPosition'
    | 'selectedCity' | 'hotelHistoryCityList412' | 'InternationalHotelHistoryCityList412' | 'cityRecordListN' | 'invoiceTitlePhone'
  globalData:
    | 'waitHandleCount' | 'platformType' | 'banners' | 'descCode'
    | 'HotelBrandList' | 'HotelTempLocation' | 'bindZFBing'
    | 'approvalIndex' | 'approvalState'
    | 'shareBookMemberId' | 'ChangeSmsContent' | 'ChangeSmsContentQas'
    | 'IndexNearHotelList' | 'HotelBrand' | 'HotelBusiness' | 'HotelArea' | 'HotelStation'
    | 'isSignedIn'
  stores:
    | 'common.homepageBanners' | 'common.history' | 'common.QuvexUserInfo'
    | 'indexHotel.backFromRemarkPage'
    | `indexCar.${
    | 'carPlatFormType' | 'placeType' | 'mapCenter' | 'curPositionInfo' | 'requestLoading'
    | 'mapEnlarge' | 'count' | 'nearbyPoints' | 'userSelectedPrice' | 'initialPosition'
    | 'recommendStepOneIndex' | 'recommendStepTwoIndex'
    }`
}

type InStores<Fields> = {
  [Id in keyof Fields & string]: Fields[Id] extends (infer Field extends string)[] ? `${Id}.${Field}` : never
}[keyof Fields & string]

/** Fields with no scope, and those with two. */
type Unclear<Field, Scopes> = Exclude<Field, Scopes[keyof Scopes]>
  | { [Scope in keyof Scopes]: Scopes[Scope] & Scopes[Exclude<keyof Scopes, Scope>] }[keyof Scopes]
type None<Unclear extends never> = Unclear

export type Scopes = None<Unclear<keyof Settings, {
  trip: keyof TripTerms
  page: typeof ofPage.settings[number]
  search: typeof ofSearch[number]
  enterprise: typeof ofEnterprise.settings[number]
  phone: typeof ofPhone.settings[number]
  member: OfMember['settings']
}>> | None<Unclear<keyof GlobalData, {
  phone: typeof ofPhone.globalData[number]
  member: OfMember['globalData']
}>> | None<Unclear<InStores<{ [Id in keyof Stores]: (keyof Stores[Id])[] }>, {
  page: InStores<typeof ofPage.stores>
  ride: `indexCar.${typeof ofRide[number]}`
  enterprise: InStores<typeof ofEnterprise.stores>
  phone: InStores<typeof ofPhone.stores>
  member: OfMember['stores']
}>>
