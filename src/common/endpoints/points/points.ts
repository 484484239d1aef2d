import { type NewReply, type NoParams, query, type Reply, untyped } from '../../endpoint'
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

export const GetEnterpriseBonusPointsInfoDesc = untyped('common', '/api/enterprise/config/GetEnterpriseBonusPointsInfoDesc')
export const pageBonuspointsDetailApi = untyped('bonusPoints', 'bonuspoint/pageBonuspointsDetail', 'POST')
