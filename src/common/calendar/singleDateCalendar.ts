import { asDay, asTime, dateHelper, type DateValue } from './date'
import { productTypeConfig } from '../products'
import { GetSettings } from '../settings'
import { buildCells, type DayCell, type Month, monthTop, singleLineHeight } from './months'

const { flight, train } = productTypeConfig
/** The new date of a booked flight. */
export const flightChange = 51

export interface SingleDay extends DayCell {
  isSelect?: boolean
  canCheck?: boolean
}

export interface SingleDateModel {
  dateList: Month<SingleDay>[]
  /** px */
  scrollTop: number
}

/** How forms show a day. */
export interface ShownDay {
  /** "MM月DD日" */
  monthDay: string
  weekView: string
  /** "YYYY/MM/DD" */
  fullDate: string
}

export interface SingleDateOptions {
  /** "YYYY-MM-DD"; today without it */
  startDate?: string
  hideToday?: boolean
  /** Begins with the first day instead of a saved one. */
  skipSelect?: boolean
  /** Trains: how many days can be booked from the first on. */
  FutureCanBookDays?: number
}

export const initShowDateView = (day: DateValue, today: DateValue): ShownDay => ({
  monthDay: dateHelper.formatDateTime(day, 'MM月DD日'),
  weekView: dateHelper.getWeek(day, today),
  fullDate: dateHelper.formatDateTime(day, 'YYYY/MM/DD'),
})

/** `lineType` 2 is the return trip. */
function savedDay(product: number, lineType = 0): string {
  const { DepartDateTrainJson, DepartDateFlightJson, backDepartDateFlightJson, changeFlightDate } = GetSettings()
  const saved = {
    [train]: DepartDateTrainJson,
    [flight]: lineType === 2 ? backDepartDateFlightJson : DepartDateFlightJson,
    [flightChange]: changeFlightDate,
  }[product]
  return asDay(saved?.fulldate)
}

/**
 * One page's calendar for a single date: `checkDate` settles the day and the days to choose from, `initDate` builds the grid. The page
 * keeps what is chosen.
 */
export function singleDateCalendar() {
  let product = 0
  let firstDay = asDay(dateHelper.initCurrentTime())
  let markedToday = firstDay
  let givenDay = ''
  let bookableDays = 0

  function selectedDay(lineType: number) {
    const day = givenDay || savedDay(product, lineType)
    return day > firstDay ? day : firstDay
  }

  /** Without a date the saved one is used. With `lineType` 2 (the return trip) the calendar begins on the departure day. */
  function checkDate(
    options: SingleDateOptions = {},
    date = '',
    productType = 0,
    isInternational = false,
    lineType = 0,
  ): ShownDay {
    const today = asDay(options.startDate || dateHelper.initCurrentTime())
    product = productType
    firstDay = (lineType === 2 && savedDay(flight)) || today
    markedToday = options.hideToday || isInternational ? '' : today
    givenDay = asDay(date) || (options.skipSelect ? firstDay : '')
    bookableDays = options.FutureCanBookDays ?? 0
    return initShowDateView(selectedDay(lineType), firstDay)
  }

  function initDate(lineType = 0): SingleDateModel {
    const isTrain = product === train
    const first = asTime(firstDay)
    const end = isTrain ? first.add(bookableDays, 'day') : first.add(12, 'month')
    const months = isTrain ? end.startOf('month').diff(first.startOf('month'), 'month') + 1 : 12
    const lastDay = asDay(end.add(-1, 'day'))
    const wayThere = lineType === 2 ? savedDay(flight) : ''
    const selected = selectedDay(lineType)
    const dateList = buildCells<SingleDay>(first, months, date => ({
      isSelect: date === selected,
      isToday: date === markedToday,
      canCheck: date >= firstDay && date >= wayThere && date <= lastDay,
    }))
    return { dateList, scrollTop: monthTop(dateList, day => !!day.isSelect, singleLineHeight) }
  }

  return { checkDate, initDate }
}
