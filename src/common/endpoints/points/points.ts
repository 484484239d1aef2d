import { type NewReply, type NoParams, query, type Reply } from '../../endpoint'
import type { Settings } from '../../settings'

export interface PointsOpenStatus {
  IsOpenBonusPoints?: number
  BonusPointsEnterpriseStatus?: number
  BonusPointsUseCarLimited?: number
  IsOpenBounusMall?: boolean
}

export type BonuspointsSummary = NonNullable<Settings['BonuspointsSummary']>

export interface PointRecordsParams {
  /** From 1. */
  currentIndex: number
  pageSize: number
  /** A product type. */
  productLine: number
}

export interface PointRecord {
  descriptions?: string
  /** The label for `time`. */
  timeTypeDesc?: string
  time?: string
  isBusinessOrder?: boolean
  /** 1 not yet in force */
  timeType?: number
  points: number
}

/** A page of the member's points or rewards. */
export interface LedgerParams {
  currentIndex: number
  pageSize: number
  /** 1 all, 2 not yet in force, 3 spent */
  type: number
}

export interface PointsEntry {
  id: number
  productType?: number
  descriptions?: string
  /** The label for `expireTime`. */
  timeTypeDesc?: string
  expireTime?: string
  points: number
}

export const GetEnterpriseBonusPointsOpenStatus = query<
  NoParams,
  Reply<PointsOpenStatus | null>
>('common', '/api/enterprise/config/GetEnterpriseBonusPointsOpenStatus')
export const queryBonuspointsSummaryApi = query<
  { ownerType: number },
  NewReply<BonuspointsSummary | null>
>('bonusPoints', 'bonuspoint/queryBonuspointsSummary', 'POST')
export const pageBonuspointsByProductLineApi = query<
  PointRecordsParams,
  NewReply<{ list?: PointRecord[], pages?: number }>
>('bonusPoints', 'bonuspoint/pageBonuspointsByProductLine', 'POST')

/** Older services spell `Titel`. A pair of "$$" in a line marks its highlight. */
export const GetEnterpriseBonusPointsInfoDesc = query<
  object,
  Reply<{ Title?: string, Titel?: string, DescList?: string[] }>
>('common', '/api/enterprise/config/GetEnterpriseBonusPointsInfoDesc')
export const pageBonuspointsDetailApi = query<
  LedgerParams,
  NewReply<{ list?: PointsEntry[] | null, pages?: number } | null>
>('bonusPoints', 'bonuspoint/pageBonuspointsDetail', 'POST')
