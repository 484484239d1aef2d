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
export const frequentlyUsedBusinessIndexApi = endpoint(norvantMApiModule, 'frequently/used/business/index', 'POST')
export const frequentlyUsedIndexApi = endpoint(norvantMApiModule, 'frequently/used/index', 'POST')
export const frequentlyUsedCityListApi = endpoint(norvantMApiModule, 'frequently/used/city/list', 'POST')
export const frequentlyUsedBusinessListApi = endpoint(norvantMApiModule, 'frequently/used/business/list', 'POST')
export const frequentlyUsedBusinessDeleteApi = endpoint(norvantMApiModule, 'frequently/used/business/delete', 'POST')
export const frequentlyUsedBusinessAddApi = endpoint(norvantMApiModule, 'frequently/used/business/add', 'POST')
export const frequentlyUsedBusinessEditApi = endpoint(norvantMApiModule, 'frequently/used/business/edit', 'POST')
export const frequentlyUsedBusinessSearchApi = endpoint(norvantMApiModule, 'frequently/used/business/search', 'POST')
export const queryTripTitleApi = endpoint(norvantMApiModule, 'enterprise/trip/queryTitle', 'GET')
export const getMemberTokenApi = endpoint(norvantMApiModule, 'wechatMp/getMemberToken', 'GET')
export const bindMemberApi = endpoint<{ appId?: string, openId?: string, thirdBindUsers: Account[] }, Envelope>(norvantMApiModule, 'wechatMp/bindMember', 'POST')
export const unBindMemberApi = endpoint(norvantMApiModule, 'wechatMp/unBindMember', 'POST')
export const getMemberByCodeApi = endpoint(norvantMApiModule, 'wechatMp/getMember-by-code', 'GET')
export const getWechatMpTokenApi = endpoint(norvantMApiModule, 'wechatMp/getToken', 'POST')
export const getMemberEnterpriseInfoApi = endpoint(norvantMApiModule, 'member/getEnterpriseInfo', 'POST')
export const updateCustomerEnterpriseLoginApi = endpoint(norvantMApiModule, 'member/updateCustomerEnterpriseLogin', 'POST')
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
export const getVeldraRewardTotalApi = endpoint(norvantMApiModule, 'veldra/reward/total', 'GET')
export const getVeldraRewardTotalByMonthApi = endpoint(norvantMApiModule, 'veldra/reward/total-by-month', 'POST')
export const pageVeldraRewardRecordByMonthApi = endpoint(norvantMApiModule, 'veldra/reward/page-record-by-month', 'POST')
export const getVeldraRewardEnterpriseByMonthApi = endpoint(norvantMApiModule, 'veldra/reward/enterprise-by-month', 'POST')
export const pageSettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/page', 'POST')
export const previewSettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/preview', 'POST')
export const applySettlementOrderApi = endpoint(norvantMApiModule, 'settlement/order/apply', 'POST')
export const pageSettlementInvoiceApi = endpoint(norvantMApiModule, 'settlement/order/invoice/page', 'POST')
export const pageSettlementInvoiceOrderApi = endpoint(norvantMApiModule, 'settlement/order/invoice/order/page', 'POST')
export const getSettlementInvoiceInfoApi = endpoint(norvantMApiModule, 'settlement/order/invoice/info', 'POST')
export const getHotRegionCitiesApi = endpoint(norvantMApiModule, 'region/city/get-hot-region-cities-by-continent-for-international', 'GET')
export const searchRegionCitiesApi = endpoint(norvantMApiModule, 'region/city/get-region-cities-by-searchKey-for-all', 'GET')
export const getMyDepartmentsApi = endpoint('common', 'api/Customer/GetMyDepartments', 'POST')
export const getCustomerBaseInfoListApi = endpoint<{ CustomerIds: string[] }, Reply<{ CustomerBaseInfos?: CustomerBaseInfo[] }>>('common', 'api/Customer/GetCustomerBaseInfoList', 'POST')
export const validateBudgetApi = endpoint('common', 'api/Budget/ValidateBudget', 'POST')
export const addEventTrackingApi = endpoint(norvantMApiModule, 'event-tracking/add', 'POST')
export const isPrivilegeStaffsApi = endpoint<object, Reply<{ IsPrivilegeStaff: boolean }>>('common', 'api/Customer/IsPrivilegeStaffs', 'POST')
export const loginInitApi = endpoint<object, Envelope>('common', 'api/Customer/LoginInit', 'POST')
export const getTripListApi = endpoint('common', 'api/order/GetTripList', 'POST')
export const getReadFlagApi = endpoint<object, Reply<number | null>>('common', 'api/order/GetReadFlag', 'POST')
export const updateReadFlagApi = endpoint('common', 'api/order/UpdateReadFlag', 'POST')
export const getSearchTripListApi = endpoint('common', 'api/order/GetSearchTripList', 'POST')
export const externalOrderInfosApi = { ...commonEndpoints.GetExternalOrderInfos, method: 'POST' as const }
export const getLoginUserInfosApi = endpoint('common', 'api/Customer/GetLoginUserInfos', 'POST')
export const getBelongEnterprisesApi = endpoint('common', 'api/Customer/GetBelongEnterprises', 'POST')
export const getBelongEnterpriseCustomerInfosApi = endpoint('common', 'api/Customer/GetBelongEnterpriseCustomerInfos', 'POST')
export const registerBelongCustomerInfoApi = endpoint('common', 'api/Customer/RegisterCustomerInfo', 'POST')
