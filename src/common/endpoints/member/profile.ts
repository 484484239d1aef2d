import { command, type Envelope, type NewReply, type NoParams, query, type Reply } from '../../endpoint'

export interface CustomerBaseInfo {
  DepartmentInfoList?: { DepartmentName: string, DepartmentPath?: string }[]
  Customer?: { MemberId?: string, CustomerName?: string, CustomerPhone?: string }
}

export const getCustomerBaseInfoListApi = query<
  { CustomerIds: string[], NameKeyword?: string },
  Reply<{ CustomerBaseInfos?: CustomerBaseInfo[] }>
>('common', 'api/Customer/GetCustomerBaseInfoList', 'POST')

/** What the member has spent this month, in yuan. "Totol" is the service's spelling. */
export type OrderStatistics = Partial<Record<
  `${'Hotel' | 'TrainTicket' | 'Flight' | 'Car' | 'TakeoutFood' | 'Totol'}Statistics`,
  { TotalPrice?: number }
>>

export interface CustomerData {
  CustomerInfo?: { Name?: string, CompanyName?: string, IsManager?: boolean | number, AccountBalance?: number }
  OrderStatistics?: OrderStatistics
}

export interface Profile {
  Name?: string
  DepartmentName?: string
  CompanyName?: string
  Phone?: string
  WorkCode?: string
}

export const GetCustomerIndexInfo = query<{ IsMyPage: boolean }, Envelope & CustomerData>('b2b', 'Customer/GetCustomerIndexInfo')
export const GetCustomerInfo = query<NoParams, Envelope & Profile>('b2b', 'Customer/GetCustomerInfo')
export const BindingCustomerMobile = command<
  { Mobile: string, Code: string },
  Reply<{ IsSuccess: boolean, ErrMsg?: string } | null>
>('common', 'api/Customer/BindingCustomerMobile')
export const CancelAccount = command<NoParams, Envelope>('b2bb2b', 'cancel/account')
export const CheckCustomerPhone = query<NoParams, Reply<{ IsHasPhone: boolean }>>('common', 'api/Customer/CheckCustomerPhone')
/** With the code that DingTalk has given, the service learns the member's number from it. */
export const SaveExtUserInfos = command<{ AuthorizationCode: string }, Envelope>('b2b', 'Customer/SaveExtUserInfos')
export const getMemberEnterpriseInfoApi = query<
  NoParams,
  NewReply<{ enterpriseId: number, enterpriseName: string }>
>('norvant-m-api', 'member/getEnterpriseInfo', 'POST')
