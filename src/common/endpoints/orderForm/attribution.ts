import { type NoParams, query, type Reply } from '../../endpoint'

export interface CostBelonging {
  /** 1: the user may pick another department. */
  departCanEdit: number
  /** 1: the cost belongs to the project centre. */
  projectFollowProjectCenter: number
  departId?: number
  departName?: string
  multiConsumerDepart?: boolean
}

export const getMyDepartmentsApi = query<
  NoParams,
  Reply<{ DepartmentId?: number, DepartmentName?: string, IsCanChange?: boolean }>
>('common', 'api/Customer/GetMyDepartments', 'POST')
export const FinanceCostBelongInfo = query<
  { bookMemberDepartId: number, projectId: number, businessType: number },
  Reply<CostBelonging>
>('common', 'api/Finance/FinanceCostBelongInfo')
