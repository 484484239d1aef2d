import { query, type Reply } from '../../endpoint'

/** Why a trip is made, as the enterprise's finance system names it. */
export interface FinanceReason {
  id: number
  reason: string
}

export const GetFinanceTripReason = query<
  { businessType: number, reason: string, pageNum: number, pageSize: number },
  Reply<{ records?: FinanceReason[] } | null>
>('common', 'api/Finance/GetFinanceTripReason')
