import { asDay, asTime, type ChinaTime, currentTime, dateFormatHelper } from '@/common/calendar/date'
import { formatDate } from '@/common/utils/GeneralUtil'
import type { RollerColumn } from '@/componentsV3/common/nv-roller/linkedColumns'
import { isChosenDate } from './noDate'

/** Leaves a bound to the picker: a year back, five years ahead. */
const openBound = '1900-01-01 00:00'
export const asBound = (date?: string) => isChosenDate(date) ? date : openBound

/** Today's month and day in another year. */
export const yearsFromToday = (years: number) => asDay(dateFormatHelper.DateAdd('y', years, currentTime()))

const units = [
  { field: 'year', name: '年份', sign: '年', first: 0, last: () => 9999 },
  { field: 'month', name: '月份', sign: '月', first: 1, last: () => 12 },
  { field: 'day', name: '日期', sign: '日', first: 1, last: ([year, month]: number[]) => dateFormatHelper.MaxDayOfDate(`${year}-${month}`) },
  { field: 'hour', name: '小时', sign: '时', first: 0, last: () => 23 },
  { field: 'minute', name: '分钟', sign: '分', first: 0, last: () => 59 },
] as const

/** The finest column. */
export type DateFields = typeof units[number]['field']

export interface DateRange {
  start?: string
  end?: string
  fields: DateFields
}

const countOf = (fields: DateFields) => units.findIndex(({ field }) => field === fields) + 1
const partsOf = (date: ChinaTime) => [date.year(), date.month() + 1, date.date(), date.hour(), date.minute()]

function boundsOf({ start = openBound, end = openBound }: DateRange): [ChinaTime, ChinaTime] {
  const first = asTime(start === openBound ? yearsFromToday(-1) : start)
  const last = asTime(end === openBound ? yearsFromToday(5) : end)
  return [first, last.isAfter(first) ? last : first.add(300, 'year').add(-1, 'day')]
}

export const dateColumns = (range: DateRange) => columnsBetween(...boundsOf(range), range.fields)

/** Both bounds are offered too. */
export function columnsBetween(start: ChinaTime, end: ChinaTime, fields: DateFields): RollerColumn[] {
  const [lowest, highest] = [partsOf(start), partsOf(end)]
  return units.slice(0, countOf(fields)).map(({ name, sign, first, last }, column) => ({
    name,
    entries(...above) {
      const values = above.map(({ value }) => value)
      const limit = (bound: number[]) => values.every((value, index) => value === bound[index]) ? bound[column] : undefined
      const from = limit(lowest) ?? first
      const to = limit(highest) ?? last(values)
      return Array.from({ length: to - from + 1 }, (_, index) => ({ value: from + index, text: from + index + sign }))
    },
  }))
}

/** Where the columns open: at the date, else now; at the lower bound when that is not offered. */
export function openingValues(range: DateRange, date?: string) {
  const [first, last] = boundsOf(range)
  const wanted = isChosenDate(date) ? asTime(date) : currentTime()
  const isOffered = !wanted.isBefore(first, range.fields) && !wanted.isAfter(last, range.fields)
  return partsOf(isOffered ? wanted : first).slice(0, countOf(range.fields))
}

export type DateRecord = ReturnType<typeof formatDate>

/** Of the numbers that the columns show. */
export const dateRecord = (parts: number[]): DateRecord => formatDate(parts.join('-'))

export const dateText = (date: string | undefined, fields: DateFields) =>
  isChosenDate(date) ? asTime(date).format(['YYYY', '-MM', '-DD', ' HH', ':mm'].slice(0, countOf(fields)).join('')) : ''
