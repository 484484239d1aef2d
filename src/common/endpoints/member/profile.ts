import { query, type Reply, untyped } from '../../endpoint'

export interface CustomerBaseInfo {
  DepartmentInfoList?: { DepartmentName: string, DepartmentPath?: string }[]
  Customer?: { MemberId?: string, CustomerName?: string, CustomerPhone?: string }
}

export const getCustomerBaseInfoListApi = query<
  { CustomerIds: string[], NameKeyword?: string },
  Reply<{ CustomerBaseInfos?: CustomerBaseInfo[] }>
>('common', 'api/Customer/GetCustomerBaseInfoList', 'POST')

export const GetCustomerIndexInfo = untyped('b2b', 'Customer/GetCustomerIndexInfo')
export const GetCustomerInfo = untyped('b2b', 'Customer/GetCustomerInfo')
export const getMemberEnterpriseInfoApi = untyped('norvant-m-api', 'member/getEnterpriseInfo', 'POST')
export const SaveExtUserInfos = untyped('b2b', 'Customer/SaveExtUserInfos')
export const BindingCustomerMobile = untyped('common', 'api/Customer/BindingCustomerMobile')
export const CheckCustomerPhone = untyped('common', 'api/Customer/CheckCustomerPhone')
export const CancelAccount = untyped('b2bb2b', 'cancel/account')
