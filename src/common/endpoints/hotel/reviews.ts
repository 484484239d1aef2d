import { type NewReply, query } from '../../endpoint'

export interface ReviewCounts {
  hotelReviewScore?: string
  /** A text: "23条点评". */
  hotelReviewCount?: string
  /** A rate is "85%", or "暂无". */
  hotelReviewLableList?: { labelName: string, labelGoodRate?: string }[]
  consumerReviewCount?: number
  reviewCountWithImageVideo?: number
  badReviewCount?: number
}

export interface ReviewMedia {
  /** "img" for a picture. */
  type: string
  url: string
  identificationId: string
}

export interface Review {
  commentId: string
  /** "positive", "neutral", "emotionless" or "bad" */
  viewpointTypeIcon?: string
  consumerReviewScore?: string
  userLiveDate?: string
  roomType?: string
  userReviewContent?: string
  picVideoDetails?: ReviewMedia[]
  hotelResponseContent?: string
  /** Where it was written. */
  userReviewChannel?: string
}

interface ReviewPage {
  hotelId: string
  pageSize: number
  /** From 1. */
  pageNum: number
}
type Reviews = NewReply<{ userReviewDetailList?: Review[] } | null>

export const reviewCountApi = query<
  { hotelId: string },
  NewReply<ReviewCounts | null>
>('hotel-front-api', 'hotel-reveiw/review/count', 'GET')
export const allReviewsApi = query<ReviewPage, Reviews>('hotel-front-api', 'hotel-reveiw/detail/all', 'GET')
export const picturedReviewsApi = query<ReviewPage, Reviews>('hotel-front-api', 'hotel-reveiw/detail/withImageVideo', 'GET')
export const badReviewsApi = query<ReviewPage, Reviews>('hotel-front-api', 'hotel-reveiw/detail/badReveiw', 'GET')
