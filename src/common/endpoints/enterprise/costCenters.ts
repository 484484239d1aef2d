import { type Envelope, type NewReply, query, type Reply } from '../../endpoint'
import type { Project } from '../costs/projects'

/** `Type`: 1 departments, 2 projects */
export interface CostCenterSearch {
  Type: number
  KeyWord?: string
  CustomerId?: string
  Page?: { Index: number, Size: number, Amount?: number }
  /** Counts the searches of one page. */
  GetTimes?: number
}

export interface Department {
  DepartmentId: number
  DepartmentName: string
  /** Its place in the organisation. */
  PathName?: string
  CostCenterType?: number
}

export interface CostCenters {
  DepartmentList?: Department[]
  ProjectList?: (Project & { CostCenterType?: number })[]
}

/** `Amount` is the number of pages. */
export const SearchDepartmentOrProject = query<
  CostCenterSearch,
  Envelope & CostCenters & { PageInfo?: { Index: number, Size: number, Amount: number } }
>('b2b', 'Customer/SearchDepartmentOrProject')

/** The member's own. `Type`: 1 departments, 2 projects, else both */
export const GetMyCostCenter = query<{ KeyWord: string, Type?: number }, Envelope & CostCenters>('b2b', 'Customer/GetMyCostCenter')

/** The departments that have a budget. */
export const deptAvailableList = query<
  { keyword: string, productType: number },
  NewReply<{ deptId: number, deptName: string, pathName?: string }[] | null>
>('saas/budget', 'dept/available/list', 'GET')

export const validateBudgetApi = query<
  {
    BizType: number
    OrderDate: string
    TravelDate: string
    OrderSerialNo: number
    userDeptAmountList: { userId?: string, amount: number }[]
  },
  Reply<{ overBudget?: boolean, message?: string } | null>
>('common', 'api/Budget/ValidateBudget', 'POST')

export interface Employee {
  /** His member id. */
  Id: string
  Name: string
  WorkCode?: string
  DepartmentId: number
  DepartmentName: string
}

/** `RequestType` 2: only employees */
export const SearchStuffAndDepartment = query<
  { Key: string, RequestType: number },
  Envelope & { Result?: { StuffList?: Employee[] } }
>('b2b', 'Customer/SearchStuffAndDepartment')
