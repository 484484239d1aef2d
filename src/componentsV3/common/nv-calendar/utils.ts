import type { CSSProperties } from 'vue'
import { isBetweenDates } from '@/common/calendar/holidays'
import type { GridDay, Month } from '@/common/calendar/months'
import { deepMerge } from '@/common/utils/deepMerge'

/** A day off; the one colour that means something here. */
export const restColor = 'var(--color-warm-ink)'

export interface Mark {
  text: string
  styles?: CSSProperties
}

/** One cell as the grid draws it. */
export interface DayRecord {
  /** "YYYY-MM-DD"; empty in a blank before the first of the month */
  date: string
  dayOfMonth: string | number
  disabled: boolean
  selected: boolean
  /** Between the two ends of a range. */
  between: boolean
  /** Above and below the number. */
  preMark: Mark
  mark: Mark
  /** The styles of the day's number. */
  styles?: CSSProperties
}

export interface CustomConfig {
  /** "YYYY-MM-DD" */
  date: string[]
  data: { [Field in keyof DayRecord]?: Partial<DayRecord[Field]> }
}

export interface CalendarProps {
  /** The day that counts as today. */
  date?: string
  /** A day of the first month that shows. */
  startDate?: string
  numMonths?: number
  disabledDate?: (date: string) => boolean
  /** Asked before every tap that would change something; false refuses it. */
  preValidation?: (date: string, selected: string[]) => boolean
  /** Two ends, instead of one day. */
  range?: boolean
  /** Any number of days. */
  isMultiple?: boolean
  /** A range may begin and end on one day. */
  sameDaySelectable?: boolean
  defaultSelectedDate?: string[]
  /** Marks for certain days; a later entry wins. */
  customConfig?: CustomConfig[]
  /** What stands below each chosen day, by its place in the selection. */
  selectedMark?: string[]
}

type Options = Pick<CalendarProps, 'disabledDate' | 'isMultiple'> & Required<Pick<CalendarProps, 'customConfig' | 'selectedMark'>>

export function generateCalendar(months: Month<GridDay>[], today: string, selectedDate: string[], options: Options): Month<DayRecord>[] {
  return months.map((month) => {
    const days: DayRecord[] = []
    try {
      for (const day of month.days) days.push(toRecord(day, today, selectedDate, options))
    }
    catch (error) {
      console.error('生成日历数据错误', error)
    }
    return { ...month, days }
  })
}

function toRecord(
  { date, day, holiday }: GridDay,
  today: string,
  selectedDate: string[],
  { disabledDate, isMultiple, customConfig, selectedMark }: Options,
): DayRecord {
  const isToday = date === today
  const isRest = holiday.isRest === 2
  const holidayName = isRest && holiday.isHoliday === 0 ? '休' : holiday.holidayName ?? ''
  const styles = isRest ? { color: restColor } : undefined
  const own: DayRecord = {
    date,
    dayOfMonth: isToday ? '今天' : day,
    disabled: !!date && !!disabledDate?.(date),
    selected: selectedDate.includes(date),
    between: !isMultiple && isBetweenDates(date, selectedDate),
    preMark: { text: isToday ? '' : holidayName, styles },
    mark: { text: '' },
    styles,
  }
  const record = customConfig.filter(custom => custom.date.includes(date)).reduce((record, { data }) => deepMerge(record, data), own)
  return own.selected ? { ...record, mark: { ...record.mark, text: markOf(date, selectedDate, selectedMark) } } : record
}

function markOf(date: string, selectedDate: string[], selectedMark: string[]) {
  const isOneDayRange = selectedDate.length === 2 && selectedDate[0] === selectedDate[1]
  return isOneDayRange ? selectedMark.map(text => text[0]).join('/') : selectedMark[selectedDate.indexOf(date)] ?? ''
}

/** The selection after a tap, and whether it is one to report; nothing when the tap does not count. */
export function selectDay(
  date: string,
  selectedDate: string[],
  { range, isMultiple, sameDaySelectable }: CalendarProps,
): { selected: string[], isReported: boolean } | undefined {
  if (range) {
    if (selectedDate.length !== 1) return { selected: [date], isReported: false }
    if (selectedDate[0] === date && !sameDaySelectable) return undefined
    return { selected: [...selectedDate, date].sort(), isReported: true }
  }
  if (!isMultiple) return { selected: [date], isReported: true }
  const others = selectedDate.filter(other => other !== date)
  return { selected: others.length < selectedDate.length ? others : [...selectedDate, date], isReported: true }
}
