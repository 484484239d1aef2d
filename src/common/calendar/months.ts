import { rpx2px } from '@/kit/units'
import { asTime, type DateValue } from './date'
import type { Holiday } from '../endpoints/app/holidays'
import { findHoliday, holidays } from './holidays'

export interface Month<Day> {
  year: number
  /** 1 to 12 */
  month: number
  /** From Sunday on, seven to a line; blanks come before the first. */
  days: Day[]
}

export interface GridDay {
  /** "YYYY-MM-DD"; empty in a blank */
  date: string
  day: number
  holiday: Partial<Holiday>
}

/** The month of `first` and those after it. */
export function buildMonths(first: DateValue, count: number): Month<GridDay>[] {
  const known = holidays()
  return Array.from({ length: count }, (_, index) => {
    const month = asTime(first).startOf('month').add(index, 'month')
    const blanks = Array.from({ length: month.day() }, () => ({ date: '', day: 0, holiday: {} }))
    const name = month.format('YYYY-MM-')
    const days = Array.from({ length: month.daysInMonth() }, (_, index) => {
      const date = name + String(index + 1).padStart(2, '0')
      return { date, day: index + 1, holiday: findHoliday(date, known) }
    })
    return { year: month.year(), month: month.month() + 1, days: [...blanks, ...days] }
  })
}

/** A cell of the date popups. */
export interface DayCell {
  /** "YYYY-MM-DD"; empty in a blank */
  fulldate: string
  day: number
  holidayName?: string
  isRest?: number
  isToday?: boolean
  /** The previous night, bookable after midnight: yesterday's date, shown as today in `day` and `showDate`. */
  isMidnight?: boolean
  showDate?: string
}

/** The months as the date popups take them. */
export function buildCells<Cell extends DayCell>(first: DateValue, count: number, marks: (date: string) => Partial<Cell>): Month<Cell>[] {
  const toCell = ({ date, day, holiday: { holidayName, isRest } }: GridDay) =>
    ({ fulldate: date, day, holidayName, isRest, ...date && marks(date) }) as Cell
  return buildMonths(first, count).map(month => ({ ...month, days: month.days.map(toCell) }))
}

/** rpx: the title of a month, and a line of its days where a range or a single date is chosen. */
export const titleHeight = 80
export const rangeLineHeight = 110
export const singleLineHeight = 100

/** px from the top of the list to the month with the day; 0 when none has it. */
export function monthTop<Day>(months: Month<Day>[], isIt: (day: Day) => boolean, lineHeight: number): number {
  const index = months.findIndex(({ days }) => days.some(isIt))
  const above = months.slice(0, Math.max(index, 0))
  return rpx2px(above.reduce((sum, { days }) => sum + titleHeight + Math.ceil(days.length / 7) * lineHeight, 0))
}

/** The same to the day's own line. */
export function lineTop<Day>(months: Month<Day>[], isIt: (day: Day) => boolean, lineHeight: number): number {
  const { days = [] } = months.find(({ days }) => days.some(isIt)) ?? {}
  return monthTop(months, isIt, lineHeight) + rpx2px(titleHeight + Math.floor(days.findIndex(isIt) / 7) * lineHeight)
}
