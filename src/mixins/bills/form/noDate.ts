import { toldTime } from '@/common/calendar/date'

/** What a date field holds, and what is sent, while no date is chosen. */
export const noDate = '1900-01-01'
export const isChosenDate = (date?: string): date is string => !!toldTime(date)
