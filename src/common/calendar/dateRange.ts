import { nightEnds } from '../clock'
import { asDay, currentDay, currentTime, dateFormatHelper, dateHelper } from './date'

/** First and last day, and how pages show them. */
export interface DateRange {
  /** "YYYY-MM-DD" */
  fullDate: [string, string]
  /** "MM月DD日" */
  simpleDate: [string, string]
  week: [string, string]
  dateCount: number
  /** The stay begins last night: it is booked after midnight. */
  isMidnight: boolean
}

export function dateRange(today: string, start: string, end: string, isMidnight = false): DateRange {
  const short = (date: string) => dateHelper.formatDateTime(date, 'MM月DD日')
  return {
    fullDate: [start, end],
    simpleDate: [short(isMidnight ? today : start), short(end)],
    week: [isMidnight ? '今天凌晨' : dateHelper.getWeek(start, today), dateHelper.getWeek(end, today)],
    dateCount: dateFormatHelper.datedifference(start, end),
    isMidnight,
  }
}

/** Until 6 a.m. a domestic hotel can still be booked for the previous night. */
export const isBeforeDawn = () => currentTime().hour() < nightEnds

/** The first night of a stay can't be had any more. Abroad it may still be yesterday. */
export const hasPassed = (night: string | undefined, isInternational: boolean) =>
  !!night && asDay(night) < dateHelper.add(currentTime(), isInternational || isBeforeDawn() ? -1 : 0)

/** A stay that is settled, with no day moved: these are the days that are booked. */
export function settledStay(start: string, end: string, isInternational: boolean): DateRange {
  const today = currentDay()
  return dateRange(today, start, end, !isInternational && start === dateHelper.add(today, -1) && isBeforeDawn())
}
