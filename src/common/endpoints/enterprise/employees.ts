import { command, type Envelope, type NoParams, query, type Reply } from '../../endpoint'
import type { Account } from '../../settings'

/** One of the member's accounts, with who manages its enterprise. */
export interface BelongEnterprise extends Account {
  Manager?: { ManagerName: string, Phone: string }
}

export interface EnterpriseEmployee {
  id: number
  MemberId: string
  MemberName: string
  /** 0: the employee has not confirmed yet */
  MemberState: number
  EnterpriseId: number
  EnterpriseName: string
  /** It may come masked, "138****0001", as may his identity number. */
  Phone: string
  IdentityNo?: string
}

export interface EmployeePage {
  /** Employees who have not confirmed yet; sent with every page. */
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

export const getBelongEnterprisesApi = query<
  NoParams,
  Reply<{ Customers?: BelongEnterprise[] }>
>('common', 'api/Customer/GetBelongEnterprises', 'POST')
export const getBelongEnterpriseCustomerInfosApi = query<
  { Key: string, Page: { Index: number, Size: number } },
  Reply<EmployeePage>
>('common', 'api/Customer/GetBelongEnterpriseCustomerInfos', 'POST')
export const registerBelongCustomerInfoApi = command<EmployeeParams, Envelope>('common', 'api/Customer/RegisterCustomerInfo', 'POST')
