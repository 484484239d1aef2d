import { type NewReply, type NoParams, query } from '../../endpoint'
import type { LedgerParams } from '../points/points'

/** A reward for staying below the travel standard; below zero when it was spent. */
export interface CashbackEntry {
  id: number
  productType?: number
  productInfo?: string
  validTime?: string
  amount: number
}

export const getCashbackBalanceApi = query<NoParams, NewReply<number | null>>('norvant-m-api', 'cashback/member/balance', 'GET')
export const getCashbackMemberInfoApi = query<
  NoParams,
  NewReply<{ cashbackBalance?: number, totalSavedAmount?: number, totalCashbackAmount?: number } | null>
>('norvant-m-api', 'cashback/member/info', 'GET')
export const pageCashbackRecordApi = query<
  LedgerParams,
  NewReply<{ list?: CashbackEntry[] | null, pages?: number } | null>
>('norvant-m-api', 'cashback/member/record/page', 'POST')
