import { command, type Envelope, type NewReply, type NoParams, query } from '../../endpoint'

/** `generativeRule` 2: members report their subsidies themselves. */
export const getTravelSubsidyPatternConfigApi = query<
  NoParams,
  NewReply<{ generativeRule?: number }>
>('travelsubsidy', 'patternconfig/getTravelSubsidyPatternConfig', 'POST')

/** The subsidy for a business trip, or for a stretch of one. */
export interface TravelSubsidyRecord {
  id: number
  travelOrderNo: string
  billSerialNo?: string
  startTime: string
  endTime: string
  travelSubsidyAmount: number
  travelReason: string
  printLink?: string
}

/** 1 breakfast, 2 lunch, 3 dinner; as a number or as text. */
export type MealCode = number | string

export interface TravelSubsidyDayRow {
  id: number
  subsidyDate: string
  subsidyCity: string
  originalAmount: number
  subsidyAmount: number
  deductTypes?: MealCode[] | null
  /** The fraction of `originalAmount` that each meal is worth. */
  deductProportionVOS?: { deductType: MealCode, proportion: number }[] | null
}

export interface TravelSubsidyDetail extends TravelSubsidyRecord {
  isGenerateExpenses?: number
  travelSubsidyDetailVOS?: TravelSubsidyDayRow[]
}

export const pageTravelSubsidyRecordApi = query<
  { pageIndex: number, pageSize: number, isGenerateExpenses: number, queryType: 2 },
  NewReply<{ pageInfo?: { total: number, list?: TravelSubsidyRecord[] } }>
>('travelsubsidy', 'subsidyrecord/pageTravelSubsidyRecord', 'POST')
export const detailTravelSubsidyApi = query<
  { recordId: string },
  NewReply<TravelSubsidyDetail>
>('travelsubsidy', 'subsidyrecord/detailTravelSubsidy', 'GET')
export const updateBatchTravelSubsidyDetailApi = command<
  { travelSubsidyDetailDTOS: TravelSubsidyDayRow[] },
  Envelope
>('travelsubsidy', 'traveldetail/updateBatchTravelSubsidyDetail', 'POST')
