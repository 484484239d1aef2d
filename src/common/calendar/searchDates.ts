import { asDay, asTime, dateHelper, type DateValue } from './date'

/** "今天", "明天", "后天", else the weekday. */
const formatRelativeDay = (day: DateValue, base: DateValue = dateHelper.initCurrentTime()) => dateHelper.getWeek(day, base)

/** The stored day; one that is not after the base day becomes the base day plus `extraDays`, a missing one the base day itself. */
export function clampSearchDate(stored: string | undefined, base: DateValue, extraDays = 0): string {
  const day = asDay(stored)
  if (!day) return asDay(base)
  return day > asDay(base) ? day : dateHelper.add(base, extraDays)
}

/** How many times the month changes within so many days. */
export const monthSpan = (day: DateValue, days = 30) =>
  asTime(day).add(days, 'day').startOf('month').diff(asTime(day).startOf('month'), 'month')

/** A day as searches keep it. */
export const searchDay = (fulldate: string, base?: DateValue) => ({ fulldate, week: formatRelativeDay(fulldate, base) })
export type SearchDay = ReturnType<typeof searchDay>
