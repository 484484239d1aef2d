import { type NewReply, query } from '../../endpoint'

/** A month's personal budget, in yuan. */
export interface BudgetInfo {
  budgetAmount?: number
  consumptionAmount?: number
  availableAmount?: number
  overBudgetAmount?: number
}

/** `month` counts from 1. Without a budget there is no data. */
export const getConsumptionDetails = query<
  { year: number, month: number },
  NewReply<BudgetInfo | null>
>('saas/budget', 'user/getConsumptionDetails', 'GET')
