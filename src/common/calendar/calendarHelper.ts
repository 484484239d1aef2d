import { asDay, currentTime, dateHelper, type DateValue } from './date'
import { type DateRange, dateRange, isBeforeDawn } from './dateRange'
import { productTypeConfig } from '../products'
import { changeSettings, GetSettings } from '../settings'
import { isBetweenDates } from './holidays'
import { buildCells, type DayCell, lineTop, type Month, monthTop, rangeLineHeight } from './months'

declare module '@/common/settings' {
  interface Settings {
    /** The new date of a booked flight. */
    changeFlightDate?: SavedDay
  }
}

export interface CalendarDay extends DayCell {
  isStart?: boolean
  isEnd?: boolean
  isIn?: boolean
  /** It can no longer be chosen. */
  isBefore?: boolean
}

export interface CalendarModel {
  dateList: Month<CalendarDay>[]
  /** px */
  scrollTop: number
  /** What the first and the last day are chosen for. */
  startName: string
  endName: string
  isMidnight: boolean
}

const { hotel, flight } = productTypeConfig
const endNames: Record<number, [string, string]> = { [hotel]: ['入住', '离店'], [flight]: ['去程', '返程'] }

/** The parameters of the last date check, which the next grid is built with. */
let search = { productType: 0, months: 3, isInternational: false, dayOffset: 0 }

const GetIsMidnight = () => !search.isInternational && isBeforeDawn()

function earliestDay(today: string, isMidnight: boolean) {
  if (search.isInternational) return dateHelper.add(today, search.dayOffset)
  return isMidnight ? dateHelper.add(today, -1) : today
}

/** The chosen days, moved to the nearest bookable ones. */
function possibleRange(today: string, dates: DateValue[], productType: number): DateRange {
  const isMidnight = productType === hotel && GetIsMidnight()
  const first = asDay(dates[0])
  const last = dates.length > 1 ? asDay(dates.at(-1)) : ''
  const isPossible = first >= earliestDay(today, isMidnight)
  const start = isPossible ? first : today
  // A one-day trip gives a hotel search no night; the hotel form reports that.
  const mayBeOneDay = isPossible && (productType !== hotel || first > today)
  const end = last > start || (mayBeOneDay && last === start) ? last : dateHelper.add(start, 1)
  return dateRange(today, start, end, isMidnight && start < today)
}

function withMarks(months: Month<CalendarDay>[], dates: string[]): Month<CalendarDay>[] {
  return months.map(month => ({
    ...month,
    days: month.days.map(day => ({
      ...day,
      isStart: day.fulldate === dates[0],
      isIn: isBetweenDates(day.fulldate, dates),
      isEnd: day.fulldate === dates[1],
    })),
  }))
}

/** A flight that is changed has a field of its own for its new day. */
function setFlightDateCache(
  [start, end]: string[],
  [startWeek, endWeek]: string[],
  field: 'DepartDateFlightJson' | 'changeFlightDate' = 'DepartDateFlightJson',
) {
  changeSettings({
    [field]: { fulldate: start, week: startWeek },
    backDepartDateFlightJson: { fulldate: end, week: endWeek },
  })
}

/** The saved flight dates with one day replaced; `lineType` 2 is the return flight. */
export function flightDatesWith(day: string, lineType: number): string[] {
  const { DepartDateFlightJson, backDepartDateFlightJson } = GetSettings()
  const dates = lineType === 2 ? [DepartDateFlightJson?.fulldate, day] : [day, backDepartDateFlightJson?.fulldate]
  return dates.filter(date => !!date) as string[]
}

export const calendarHelper = {
  GetIsMidnight,
  setFlightDateCache,

  /** Turns a search's dates into a bookable pair. */
  CheckDateValidate(
    nowDate: string | undefined,
    dates: DateValue[],
    /** 0: as many as the last time */
    months = 0,
    isInternational = false,
    productType = 0,
    /** Days by which a search abroad may begin earlier (-1) than today. */
    dayOffset = 0,
  ): DateRange & {
    /** The day that counted as today. */
    systemDate: string
  } {
    search = {
      productType: productType in endNames ? productType : search.productType,
      months: months || search.months,
      isInternational,
      dayOffset,
    }
    const systemDate = asDay(nowDate || currentTime())
    return { ...possibleRange(systemDate, dates, productType), systemDate }
  },

  /** Builds the grid for the dates of the last check. Only hotels (product type 1) offer the previous night. */
  initDates(dates: DateValue[], nowDate?: string, months = 0, productType = 0): CalendarModel {
    const today = asDay(nowDate || currentTime())
    const isMidnight = productType === hotel && GetIsMidnight()
    const earliest = earliestDay(today, isMidnight)
    const reachesBack = Number(earliest.slice(0, 7) < today.slice(0, 7))
    const cells = buildCells<CalendarDay>(earliest, (months || search.months) + reachesBack, date => ({
      isToday: date === today && !search.isInternational,
      isBefore: date < earliest,
      ...isMidnight && date === earliest && { isMidnight, day: Number(today.slice(-2)), showDate: today },
    }))
    const { fullDate } = possibleRange(today, dates, productType)
    const dateList = withMarks(cells, fullDate)
    // The night before the first of a month lies at the end of the month before.
    const scrollTop = reachesBack && fullDate[0] <= today
      ? lineTop(dateList, day => day.fulldate === earliest, rangeLineHeight)
      : monthTop(dateList, day => !!day.isStart, rangeLineHeight)
    const [startName = '', endName = ''] = endNames[search.productType] ?? []
    return { dateList, scrollTop, startName, endName, isMidnight }
  },

  /** The grid with other days marked: one, or the first and the last. */
  checkDateInControl: (model: CalendarModel, dates: string[]): CalendarModel => ({ ...model, dateList: withMarks(model.dateList, dates) }),
}
