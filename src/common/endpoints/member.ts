import { endpoint, type Envelope, type NewReply, type Reply } from '../endpoint'
import type { Account, Settings } from '../settings'
import type { EnterpriseInfo } from '../store/common'
import { commonEndpoints } from './common'

export interface PlatInfoParams {
  agentPlatId: number
  clientType: string
  hostUrl: string
  enterpriseId: number
}

export interface Holiday {
  /** "YYYY-MM-DD" */
  holidayDate: string
  holidayName: string
  isHoliday: number
  /** 2 a day off */
  isRest: number
}

export type BonuspointsSummary = NonNullable<Settings['BonuspointsSummary']>

export interface PointRecordsParams {
  /** From 1. */
  currentIndex: number
  pageSize: number
  /** A product type. */
  productLine: number
}

export interface PointRecord {
  descriptions?: string
  /** What `time` says. */
  timeTypeDesc?: string
  time?: string
  isBusinessOrder?: boolean
  /** 1 not yet in force */
  timeType?: number
  points: number
}

export interface CustomerBaseInfo {
  DepartmentInfoList?: unknown[]
  Customer?: { CustomerPhone?: string }
}

/** A hotel, flight, train or destination of a car that the member books often, filed under a city. */
export interface FrequentlyUsedItem {
  /** Names the entry; one that is only recent has none. */
  id?: number
  productType: number
  productName?: string
  /** A hotel's id, a flight's or train's number. */
  mainKey?: string | number
  logoUrl?: string
  /** An airline's code, or the kind of a car's destination: 1 home, 2 company, 3 station, 4 airport, 99 a name of the member's */
  productCode?: string | number
  departureCity?: string
  departureCityName?: string
  arrivalCity?: string
  arrivalCityName?: string
  /** Times of day. */
  departureDate?: string
  arrivalDate?: string
  departureInfo?: string
  arrivalInfo?: string
  departureCode?: string
  arrivalCode?: string
  requiredTime?: string
  remark?: string
  lat?: string
  lng?: string
  extendInfo?: string
}

export interface FrequentlyUsedLists {
  frequentlyUsed?: FrequentlyUsedItem[]
  frequentlyBook?: FrequentlyUsedItem[]
  frequentlySaw?: FrequentlyUsedItem[]
}

export interface FrequentlyUsedParams {
  productType: number
  /** The city's number: "321" */
  arrivalCity?: string
  /** 1 business, 0 private */
  isWork?: number
  useCarScene?: number | string
  departureCity?: string
  departureCode?: string
  arrivalCode?: string
}

export interface FrequentlyUsedCity {
  cityId: number
  cityName: string
  cityCode: string
}

/** A visitor of the WeChat official account. */
export interface OfficialAccountVisitor {
  appId?: string
  openId?: string
  /** Names his visit to the service. */
  code?: string
}

export interface BoundMember {
  enterpriseId: number
  enterpriseName: string
  memberId: string
  memberName: string
  token?: string
}

export interface RoleApplication {
  applicantName: string
  identificationCard: string
  phone: string
  /** The proof. */
  imageUrl: string
  /** 1 teacher, 2 student */
  roleType: number
}

/** Numbers, until the member has picked a month: then the texts "2026" and "05". */
export interface RewardMonth {
  year: number | string
  month: number | string
}

/** What the hotel group pays owners and sales staff for the enterprises that they have brought. */
export interface VeldraReward {
  enterpriseNum?: number
  /** Yuan. */
  consumeTotalPrice?: number
  actualTotalReward?: number
  /** Only of a month. */
  predictTotalReward?: number
}

export interface VeldraRewardRecord {
  /** A product type; 0 a payment */
  productType: number
  productInfo: string
  sourceEnterpriseName: string
  rewardPrice: number
}

export interface OpenedEnterprise {
  saleEnterpriseId: number
  saleEnterpriseName: string
  saleTime: string
}

/** One of the member's accounts, with who manages its enterprise. */
export interface BelongEnterprise extends Account {
  Manager?: { ManagerName: string, Phone: string }
}

export interface EnterpriseEmployee {
  id: number
  MemberId: string
  MemberName: string
  /** 0 he has not confirmed yet */
  MemberState: number
  EnterpriseId: number
  EnterpriseName: string
  /** It may come masked, "138****0001", as may his identity number. */
  Phone: string
  IdentityNo?: string
}

export interface EmployeePage {
  /** They wait for their confirmation, and come with every page. */
  PendingEnterpriseCustomerInfos?: EnterpriseEmployee[]
  EnterpriseCustomerInfos?: EnterpriseEmployee[]
  PageInfo?: { PageNums: number }
}

export interface EmployeeParams {
  EnterpriseId: number
  Name: string
  Phone: string
  IdentityNo: string
  /** Whose record it replaces; empty for a new employee. */
  ModifiedCustomerId: string
}

export interface TrackedEvent {
  operationDesc: string
  /** 1 asks for more, 2 has opened it */
  operationType: number
  productType: number
}

export const norvantMApiModule = 'norvant-m-api'
/** Pictures of the feedback pages go here, under the same module. */
export const commonUploadAddress = 'common/upload'

export const queryBonuspointsSummaryApi = endpoint<{ ownerType: number }, NewReply<BonuspointsSummary | null>>('bonusPoints', 'bonuspoint/queryBonuspointsSummary', 'POST')
export const pageBonuspointsDetailApi = endpoint('bonusPoints', 'bonuspoint/pageBonuspointsDetail', 'POST')
export const pageBonuspointsByProductLineApi = endpoint<PointRecordsParams, NewReply<{ list?: PointRecord[], pages?: number }>>('bonusPoints', 'bonuspoint/pageBonuspointsByProductLine', 'POST')
export const getHolidayCalendarApi = endpoint<{ month: number }, NewReply<Holiday[]>>(norvantMApiModule, 'holidayCalendar/getInfoByMonth', 'get')
export const queryEnterpriseBelongApi = endpoint(norvantMApiModule, 'enterprise/trip/queryEnterpriseBelong', 'POST')
export const queryEnterpriseBelongPageApi = endpoint(norvantMApiModule, 'enterprise/trip/queryEnterpriseBelongPage', 'POST')
export const getPlatInfoApi = endpoint<PlatInfoParams, NewReply<EnterpriseInfo | undefined>>(norvantMApiModule, 'agent-account/get-plat-info', 'POST')
export const frequentlyUsedBusinessIndexApi = endpoint<FrequentlyUsedParams, NewReply<FrequentlyUsedLists | null>>(norvantMApiModule, 'frequently/used/business/index', 'POST')
export const frequentlyUsedIndexApi = endpoint<object, NewReply<FrequentlyUsedItem[] | null>>(norvantMApiModule, 'frequently/used/index', 'POST')
export const frequentlyUsedCityListApi = endpoint<{ productType?: number }, NewReply<FrequentlyUsedCity[] | null>>(norvantMApiModule, 'frequently/used/city/list', 'POST')
export const frequentlyUsedBusinessListApi = endpoint<{ productType: number, cityId: number, cityCode: string }, NewReply<FrequentlyUsedLists | null>>(norvantMApiModule, 'frequently/used/business/list', 'POST')
export const frequentlyUsedBusinessDeleteApi = endpoint<{ productType: number, mainId: number }, Envelope>(norvantMApiModule, 'frequently/used/business/delete', 'POST')
export const frequentlyUsedBusinessAddApi = endpoint<FrequentlyUsedItem, Envelope>(norvantMApiModule, 'frequently/used/business/add', 'POST')
export const frequentlyUsedBusinessEditApi = endpoint<Partial<FrequentlyUsedItem> & { productType: number, mainId: number }, Envelope>(norvantMApiModule, 'frequently/used/business/edit', 'POST')
export const frequentlyUsedBusinessSearchApi = endpoint<FrequentlyUsedParams, NewReply<FrequentlyUsedLists | null>>(norvantMApiModule, 'frequently/used/business/search', 'POST')
export const queryTripTitleApi = endpoint(norvantMApiModule, 'enterprise/trip/queryTitle', 'GET')
export const getMemberTokenApi = endpoint(norvantMApiModule, 'wechatMp/getMemberToken', 'GET')
export const bindMemberApi = endpoint<Omit<OfficialAccountVisitor, 'code'> & { thirdBindUsers: Account[] }, Envelope>(norvantMApiModule, 'wechatMp/bindMember', 'POST')
export const unBindMemberApi = endpoint<Omit<OfficialAccountVisitor, 'code'>, Envelope>(norvantMApiModule, 'wechatMp/unBindMember', 'POST')
export const getMemberByCodeApi = endpoint<{ code: string }, NewReply<OfficialAccountVisitor & { bindMemberList?: BoundMember[] }>>(norvantMApiModule, 'wechatMp/getMember-by-code', 'GET')
export const getWechatMpTokenApi = endpoint(norvantMApiModule, 'wechatMp/getToken', 'POST')
export const getMemberEnterpriseInfoApi = endpoint(norvantMApiModule, 'member/getEnterpriseInfo', 'POST')
/** Tells with which of his accounts the member has signed in. */
export const updateCustomerEnterpriseLoginApi = endpoint<object, Envelope>(norvantMApiModule, 'member/updateCustomerEnterpriseLogin', 'POST')
export const saveMemberRoleApplicationRecordApi = endpoint<RoleApplication, Envelope>(norvantMApiModule, 'member/saveMemberRoleApplicationRecord', 'post')
/** `status`: 2 under review, 3 needs none */
export const getUserAuthenticationInfoApi = endpoint<object, NewReply<{ isRoleVerification: boolean, status: number }>>(norvantMApiModule, 'member/getUserAuthenticationInfo', 'post')
export const saveFeedbackApi = endpoint(norvantMApiModule, 'dmm/feedback/save', 'POST')
export const pageFeedbackApi = endpoint(norvantMApiModule, 'dmm/feedback/page', 'POST')
export const getFeedbackDetailApi = endpoint(norvantMApiModule, 'dmm/feedback/detail', 'GET')
export const listFeedbackScheduleApi = endpoint(norvantMApiModule, 'dmm/feedback/schedule/list', 'GET')
export const saveFeedbackEvaluationApi = endpoint(norvantMApiModule, 'dmm/feedback/evaluation/save', 'POST')
export const getCashbackBalanceApi = endpoint(norvantMApiModule, 'cashback/member/balance', 'GET')
export const getCashbackMemberInfoApi = endpoint(norvantMApiModule, 'cashback/member/info', 'GET')
export const pageCashbackRecordApi = endpoint(norvantMApiModule, 'cashback/member/record/page', 'POST')
export const saveMemberInvoiceApi = endpoint(norvantMApiModule, 'member/invoice/save', 'POST')
export const pageMemberInvoiceApi = endpoint(norvantMApiModule, 'member/invoice/page', 'POST')
export const deleteMemberInvoiceApi = endpoint(norvantMApiModule, 'member/invoice/delete', 'POST')
export const getVeldraRewardTotalApi = endpoint<object, NewReply<VeldraReward | null>>(norvantMApiModule, 'veldra/reward/total', 'GET')
export const getVeldraRewardTotalByMonthApi = endpoint<RewardMonth, NewReply<VeldraReward | null>>(norvantMApiModule, 'veldra/reward/total-by-month', 'POST')
export const pageVeldraRewardRecordByMonthApi = endpoint<RewardMonth & { pageIndex: number, pageSize: number }, NewReply<{ pages?: number, results?: VeldraRewardRecord[] } | null>>(norvantMApiModule, 'veldra/reward/page-record-by-month', 'POST')
export const getVeldraRewardEnterpriseByMonthApi = endpoint<RewardMonth & { pageIndex: number, pageSize: number }, NewReply<{ total?: number, results?: OpenedEnterprise[] } | null>>(norvantMApiModule, 'veldra/reward/enterprise-by-month', 'POST')
export const pageSettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/page', 'POST')
export const previewSettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/preview', 'POST')
export const applySettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/apply', 'POST')
export const pageSettlementInvoiceApi = endpoint(norvantMApiModule, 'settlement/order/invoice/page', 'POST')
export const pageSettlementInvoiceOrderApi = endpoint(norvantMApiModule, 'settlement/order/invoice/order/page', 'POST')
export const getSettlementInvoiceInfoApi = endpoint(norvantMApiModule, 'settlement/order/invoice/info', 'POST')
export const getHotRegionCitiesApi = endpoint(norvantMApiModule, 'region/city/get-hot-region-cities-by-continent-for-international', 'GET')
export const searchRegionCitiesApi = endpoint(norvantMApiModule, 'region/city/get-region-cities-by-searchKey-for-all', 'GET')
export const getMyValidCouponCountApi = endpoint<{ ProductType: number, IsTravelBussiness: number }, Reply<{ CouponCount?: number }>>('common', 'api/coupon/GetMyValidCouponCount', 'POST')
export const getMyDepartmentsApi = endpoint('common', 'api/Customer/GetMyDepartments', 'POST')
export const getCustomerBaseInfoListApi = endpoint<{ CustomerIds: string[] }, Reply<{ CustomerBaseInfos?: CustomerBaseInfo[] }>>('common', 'api/Customer/GetCustomerBaseInfoList', 'POST')
export const validateBudgetApi = endpoint('common', 'api/Budget/ValidateBudget', 'POST')
export const addEventTrackingApi = endpoint<TrackedEvent, Envelope>(norvantMApiModule, 'event-tracking/add', 'POST')
export const isPrivilegeStaffsApi = endpoint<object, Reply<{ IsPrivilegeStaff: boolean }>>('common', 'api/Customer/IsPrivilegeStaffs', 'POST')
export const loginInitApi = endpoint<object, Envelope>('common', 'api/Customer/LoginInit', 'POST')
export const getTripListApi = endpoint('common', 'api/order/GetTripList', 'POST')
export const getReadFlagApi = endpoint<object, Reply<number | null>>('common', 'api/order/GetReadFlag', 'POST')
export const updateReadFlagApi = endpoint('common', 'api/order/UpdateReadFlag', 'POST')
export const getSearchTripListApi = endpoint('common', 'api/order/GetSearchTripList', 'POST')
export const externalOrderInfosApi = { ...commonEndpoints.GetExternalOrderInfos, method: 'POST' as const }
export const getLoginUserInfosApi = endpoint('common', 'api/Customer/GetLoginUserInfos', 'POST')
export const getBelongEnterprisesApi = endpoint<object, Reply<{ Customers?: BelongEnterprise[] }>>('common', 'api/Customer/GetBelongEnterprises', 'POST')
export const getBelongEnterpriseCustomerInfosApi = endpoint<{ Key: string, Page: { Index: number, Size: number } }, Reply<EmployeePage>>('common', 'api/Customer/GetBelongEnterpriseCustomerInfos', 'POST')
export const registerBelongCustomerInfoApi = endpoint<EmployeeParams, Envelope>('common', 'api/Customer/RegisterCustomerInfo', 'POST')
