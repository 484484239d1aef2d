import { type NewReply, type NoParams, query } from '../../endpoint'

/** Numbers, until the member has picked a month: then the texts "2026" and "05". */
export interface RewardMonth {
  year: number | string
  month: number | string
}

/** What the hotel group pays owners and sales staff for the enterprises that they have brought. */
export interface VeldraReward {
  enterpriseNum?: number
  /** Yuan. */
  consumeTotalPrice?: number
  actualTotalReward?: number
  /** Only of a month. */
  predictTotalReward?: number
}

export interface VeldraRewardRecord {
  /** A product type; 0 a payment */
  productType: number
  productInfo: string
  sourceEnterpriseName: string
  rewardPrice: number
}

export interface OpenedEnterprise {
  saleEnterpriseId: number
  saleEnterpriseName: string
  saleTime: string
}

export const getVeldraRewardTotalApi = query<NoParams, NewReply<VeldraReward | null>>('norvant-m-api', 'veldra/reward/total', 'GET')
export const getVeldraRewardTotalByMonthApi = query<
  RewardMonth,
  NewReply<VeldraReward | null>
>('norvant-m-api', 'veldra/reward/total-by-month', 'POST')
export const pageVeldraRewardRecordByMonthApi = query<
  RewardMonth & { pageIndex: number, pageSize: number },
  NewReply<{ pages?: number, results?: VeldraRewardRecord[] } | null>
>('norvant-m-api', 'veldra/reward/page-record-by-month', 'POST')
export const getVeldraRewardEnterpriseByMonthApi = query<
  RewardMonth & { pageIndex: number, pageSize: number },
  NewReply<{ total?: number, results?: OpenedEnterprise[] } | null>
>('norvant-m-api', 'veldra/reward/enterprise-by-month', 'POST')
