import { command, type Envelope, type NewReply, query } from '../../endpoint'

export const feedbackStage = { filed: 0, inHand: 3, resolved: 9, toRate: 12 }

export interface RelatedOrder {
  orderSerialNo?: string
  productType: number | string
  isInternational?: boolean
}

export interface FeedbackTicket {
  id: number | string
  /** A rating is saved against this, not against `id`. */
  itemId: number
  /** Its type, in words. */
  categoryFiveDesc?: string
  content: string
  contactPhone: string
  /** Addresses of pictures and videos. */
  annexes?: string[]
  /** Only in the detail. */
  orderInfos?: RelatedOrder[]
  stage: number
  evaluated: boolean
  createTime: string
}

export interface FeedbackProgressEntry {
  followType: number
  /** The satisfaction, when the step is the member's rating. */
  evaluation?: number
  result?: string
  createTime: string
}

export const saveFeedbackApi = command<
  { annexes: string[], categoryFiveDesc: string, contactPhone: string, content: string, id?: string, orderSerialNo: string },
  NewReply<FeedbackTicket['id']>
>('norvant-m-api', 'dmm/feedback/save', 'POST')
export const pageFeedbackApi = query<
  { contentOrCategoryFiveDesc: string, pageIndex: number, pageSize: number, stage: number | null },
  NewReply<{ results?: FeedbackTicket[] } | null>
>('norvant-m-api', 'dmm/feedback/page', 'POST')
export const getFeedbackDetailApi = query<{ id: string }, NewReply<FeedbackTicket>>('norvant-m-api', 'dmm/feedback/detail', 'GET')
/** The oldest step first. */
export const listFeedbackScheduleApi = query<
  { opId: string },
  NewReply<FeedbackProgressEntry[] | null>
>('norvant-m-api', 'dmm/feedback/schedule/list', 'GET')
export const saveFeedbackEvaluationApi = command<
  { evaluation: number, typeValueMap: Record<number, number>, itemId: number },
  Envelope
>('norvant-m-api', 'dmm/feedback/evaluation/save', 'POST')
