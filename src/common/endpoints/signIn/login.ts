import { command, type Envelope, errand, type NoParams, query, type Reply, type Untold, type UntoldReply } from '../../endpoint'
import type { Account } from '../../settings'

/** With a code that was sent to the phone, or one that a partner platform handed over. */
export interface LoginParams {
  type: number
  phone?: string
  /** Always empty: nobody signs in with a password here. */
  password?: ''
  code?: string
  MemberId?: string
  TmpAuthCode?: string
  CorpId?: string
  EnterpriseId?: number
}

export const Login = command<LoginParams, Envelope & { Customers?: Account[] }>('b2b', 'Customer/LoginV2')
/** The same call as `Login`. */
export const LoginV2 = command<LoginParams, Envelope & { Customers?: Account[] }>('b2b', 'Customer/LoginV2', 'POST')
/** Brings neither the member's name nor his enterprise. */
export const GetCustomerInfoByToken = command<
  { BackLoginToken: string },
  Reply<{ Customers?: Pick<Account, 'MemberId' | 'Token'>[] }>
>('common', '/api/partner/GetCustomerInfoByToken')
export const loginInitApi = errand<NoParams, Envelope>('common', 'api/Customer/LoginInit', 'POST')
/** Tells with which of his accounts the member has signed in. */
export const updateCustomerEnterpriseLoginApi = errand<NoParams, Envelope>('norvant-m-api', 'member/updateCustomerEnterpriseLogin', 'POST')

export const LoginOut = command<NoParams, Envelope>('b2b', 'Customer/LoginOut')
/** The member's accounts by work number. Whoever is only signing in is named. */
export const getLoginUserInfosApi = query<
  { MemberId?: string, Token?: string },
  Reply<{ Customers?: (Account & { WorkCode: string })[] } | null>
>('common', 'api/Customer/GetLoginUserInfos', 'POST')

export const DDGetLoginUrl = query<Untold, UntoldReply>('b2b', 'Customer/GetLoginUrl')
