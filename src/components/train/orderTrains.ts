import { dateHelper } from '@/common/calendar/date'
import type { GrabChoices, OrderTrain } from '@/common/endpoints/train/order'
import type { setTrainItem } from '@/mixins/orders/passengers'

export type ShownTrain = ReturnType<typeof setTrainItem<OrderTrain>>['trainList'][number]

export interface GrabSummary {
  DepDateStr?: string
  TrainIdStr?: string
  SeatNameStr?: string
  GradDeadlineStr?: string
}

export const grabSummaryOf = ({ DepDates, SeatNames, TrainIds, DeadlineForGrab }: GrabChoices = {}): GrabSummary => ({
  DepDateStr: DepDates?.map(date => dateHelper.formatDateTime(date, 'MM月DD日')).join(','),
  TrainIdStr: TrainIds?.join(','),
  SeatNameStr: SeatNames?.join(','),
  GradDeadlineStr: DeadlineForGrab,
})

/** The choices that were made, and always the deadline. */
export function grabFacts({ DepDateStr, TrainIdStr, SeatNameStr, GradDeadlineStr }: GrabSummary = {}) {
  const choices = [['多选日期', DepDateStr], ['多选车次', TrainIdStr], ['多选座席', SeatNameStr]] as const
  return [...choices.filter(([, text]) => text), ['截止时间', GradDeadlineStr] as const]
}
