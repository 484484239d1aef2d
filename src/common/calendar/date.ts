import { serviceMs } from '../clock'
import { changeSettings, type SavedDay } from '../settings'
import { ChinaTime, type DateUnit, type DateValue } from './chinaTime'

export type { ChinaTime, DateUnit, DateValue }

/** Reads a time of the service. A missing one is invalid. */
export const asTime = (date?: DateValue) => new ChinaTime(date)

/** Now, by the service's clock as soon as it is known. What a view or a computed value makes of it follows the day. */
export const currentTime = () => asTime(serviceMs())

/** "1900-01-01" and "0001-01-01T00:00:00" are how the service says that there is none. */
export const saysNone = (date?: DateValue) => typeof date === 'string' && /^(0001|1900)[-/]0?1[-/]0?1(?!\d)/.test(date)

/** To be read: a time that the service doesn't have is drawn as nothing. */
const formatDateTime = (date: DateValue | undefined, format: string) => saysNone(date) ? '' : asTime(date).format(format)

/** As the app keeps a day: "YYYY-MM-DD"; "1900-01-01", as it is sent, where the service says that there is none. */
export const asDay = (date?: DateValue) => saysNone(date) ? '1900-01-01' : asTime(date).format('YYYY-MM-DD')
/** Today in China, "YYYY-MM-DD" */
export const currentDay = () => asDay(currentTime())

/** A time as the service words it, to be drawn as it is. */
export const toldTime = (time = '') => saysNone(time) ? '' : time
/** "05-01入住 05-03离店": a time that is missing takes its word with it. */
export const timesWithWords = (format: string, ...times: [time: DateValue | undefined, word: string][]) =>
  times.flatMap(([time, word]) => {
    const text = formatDateTime(time, format)
    return text ? text + word : []
  }).join(' ')
/** "05-01 至 05-03", of those that are known */
export const timeSpan = (...texts: (string | undefined)[]) => texts.filter(Boolean).join(' 至 ')

/** b minus a, each taken as its whole day; NaN where one is missing. */
const diffDate = (a: DateValue, b: DateValue, unit: DateUnit = 'day') =>
  saysNone(a) || saysNone(b) ? Number.NaN : asTime(b).startOf('day').diff(asTime(a).startOf('day'), unit)

export const weekdays = [...'日一二三四五六']
const DateToWeek = (date: DateValue) => formatDateTime(date, 'D') && `周${weekdays[asTime(date).day()]}`

export const dateHelper = {
  initCurrentTime: currentTime,
  getCurrentTime: (format = 'YYYY/MM/DD') => currentTime().format(format),
  formatDateTime,
  diffDate,
  getWeek(date: DateValue | undefined, today: DateValue): string {
    if (!date) return ''
    return ['今天', '明天', '后天'][diffDate(today, date)] ?? DateToWeek(date)
  },
  /** "YYYY-MM-DD" */
  add: (date: DateValue, amount: number, unit: DateUnit = 'day') => asDay(asTime(date).add(amount, unit)),
  getTimeDiffByEndTime: (start: DateValue, end: DateValue, unit: DateUnit) => asTime(end).diff(asTime(start), unit),
}

const datedifference = (a: DateValue, b: DateValue) => Math.abs(diffDate(a, b))

const spans: Record<string, DateUnit> = { s: 'second', n: 'minute', h: 'hour', d: 'day', w: 'week' }
const months: Record<string, number> = { m: 1, q: 3, y: 12 }

export const dateFormatHelper = {
  IsLeapYear: (year: number) => (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0,
  /** The format "w" gives the name of the weekday. */
  DateFormat: (format: string, date: DateValue) => (format === 'w' ? DateToWeek(date) : formatDateTime(date, format)),
  formatDate: formatDateTime,
  /** a minus b */
  daysBetween: (a: DateValue, b: DateValue) => diffDate(b, a),
  datedifference,
  /** "s", "n" (minutes), "h", "d", "w", "m", "q" or "y"; a day that the new month lacks runs on into the next one. */
  DateAdd(unit: string, amount: number, date: DateValue): ChinaTime | undefined {
    const start = asTime(date).startOf('second')
    if (spans[unit]) return start.add(amount, spans[unit])
    if (months[unit]) return start.onDate(1).add(amount * months[unit], 'month').onDate(start.date())
  },
  /** "y", "m", "d", "w" (the weekday's name), "h", "n" or "s" */
  DatePart(part: string, date: DateValue): string | number {
    const value = asTime(date)
    switch (part) {
      case 'y': return value.year()
      case 'm': return value.format('MM')
      case 'd': return value.format('DD')
      case 'w': return DateToWeek(date)
      case 'h': return value.hour()
      case 'n': return value.minute()
      case 's': return value.second()
      default: return ''
    }
  },
  MaxDayOfDate: (date: DateValue) => asTime(date).daysInMonth(),
  DatetoArray: (date: DateValue) => formatDateTime(date, 'YYYY MM DD HH mm ss').split(' '),
  getCurrentMonthFirst: (date: DateValue) => asTime(date).onDate(1),
  DateToWeek,
  InternationalDateToWeek: DateToWeek,
  /** "+1天" for an arrival on the next day */
  FomartDateStr(a: DateValue, b: DateValue): string {
    const days = datedifference(a, b)
    return days ? `+${days}天` : ''
  },
  DateToWeekToday: (a: DateValue, b: DateValue) => ['今天', '明天'][datedifference(a, b)] ?? DateToWeek(a),
  changeDate: (date: DateValue) => formatDateTime(date, 'YYYY-MM-D H:m:s'),

  /** Moves saved flight dates out of the past, and keeps the return from lying before the departure. */
  checkDate(now: DateValue, useWeekNames = false) {
    const today = asDay(now)
    const tomorrow = dateHelper.add(now, 1)
    changeSettings((settings) => {
      const depart = settings.DepartDateFlightJson?.fulldate
      const back = settings.backDepartDateFlightJson?.fulldate
      const save = (fulldate: string): SavedDay =>
        ({ fulldate, week: depart || useWeekNames ? DateToWeek(fulldate) : dateHelper.getWeek(fulldate, today) })

      const start = depart && depart > today ? depart : today
      const end = depart && back && back > today ? back : tomorrow
      settings.DepartDateFlightJson = save(start)
      settings.backDepartDateFlightJson = save(end < start ? dateHelper.add(start, 1) : end)
    })
  },
}
