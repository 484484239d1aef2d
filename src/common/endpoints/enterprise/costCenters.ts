import { type Envelope, query, untyped } from '../../endpoint'

/** `Type`: 1 departments, 2 projects */
export interface CostCenterSearch {
  Type: number
  KeyWord?: string
  CustomerId?: string
  Page?: { Index: number, Size: number }
}

export interface Department {
  DepartmentId: number
  DepartmentName: string
  /** Its place in the organisation. */
  PathName?: string
  CostCenterType?: number
}

export const SearchDepartmentOrProject = query<
  CostCenterSearch,
  Envelope & { DepartmentList?: Department[] }
>('b2b', 'Customer/SearchDepartmentOrProject')

export const GetMyCostCenter = untyped('b2b', 'Customer/GetMyCostCenter')
export const GetCostCenter = untyped('b2b', 'Customer/GetCostCenter')
export const SearchStuffAndDepartment = untyped('b2b', 'Customer/SearchStuffAndDepartment')
export const GetProjectExtList = untyped('common', 'api/Customer/GetProjectExtList')
export const AddProject = untyped('common', 'api/Customer/ProjectInfo/AddProject')
export const GetFinanceTripReason = untyped('common', 'api/Finance/GetFinanceTripReason')
export const validateBudgetApi = untyped('common', 'api/Budget/ValidateBudget', 'POST')
export const queryEnterpriseBelongApi = untyped('norvant-m-api', 'enterprise/trip/queryEnterpriseBelong', 'POST')
export const queryEnterpriseBelongPageApi = untyped('norvant-m-api', 'enterprise/trip/queryEnterpriseBelongPage', 'POST')
export const queryTripTitleApi = untyped('norvant-m-api', 'enterprise/trip/queryTitle', 'GET')
