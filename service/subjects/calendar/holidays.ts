import dayjs, { type Dayjs } from 'dayjs'
import type { Holiday } from '../../../src/common/endpoints/app/holidays'

const dateFormat = 'YYYY-MM-DD'

const chineseCalendar = new Intl.DateTimeFormat('en-u-ca-chinese', { month: 'numeric', day: 'numeric', timeZone: 'UTC' })

/** The day of `year` that is `day` of the lunar `month`. A leap month comes after the month that it repeats, so it is never found. */
function lunar(year: number, month: number, day: number): Dayjs {
  for (let dayOfYear = 1; dayOfYear <= 366; dayOfYear++) {
    const parts = chineseCalendar.formatToParts(Date.UTC(year, 0, dayOfYear))
    const numberOf = (type: string) => Number(parts.find(part => part.type === type)?.value)
    if (numberOf('month') === month && numberOf('day') === day) return dayjs(new Date(year, 0, dayOfYear))
  }
  throw new Error(`${year} has no lunar day ${month}/${day}`)
}

/** In these years the new moon is within minutes of midnight, and Intl is one day off the official calendar. */
const officialNewYears: Partial<Record<number, string>> = { 2027: '2027-02-06', 2030: '2030-02-03' }
const newYear = (year: number) => dayjs(officialNewYears[year] ?? lunar(year, 1, 1))

/** Qingming follows the sun: it comes one solar year after the last, counted here from its moment in 2026 (Beijing time). */
function qingming(year: number): Dayjs {
  const moment = new Date(Date.UTC(2026, 3, 5, 2, 40) + (year - 2026) * 365.2423 * 86_400_000)
  return dayjs(new Date(year, 3, moment.getUTCDate()))
}

/** The state announces the days off anew each year; these are the usual ones, without the weekends that are worked in exchange. */
const festivalsIn = (year: number) => [
  { name: '元旦', date: dayjs(`${year}-01-01`), daysOff: 1 },
  { name: '除夕', date: newYear(year).subtract(1, 'day'), daysOff: 1 },
  { name: '春节', date: newYear(year), daysOff: 7 },
  { name: '清明节', date: qingming(year), daysOff: 1 },
  { name: '劳动节', date: dayjs(`${year}-05-01`), daysOff: 5 },
  { name: '端午节', date: lunar(year, 5, 5), daysOff: 1 },
  { name: '国庆节', date: dayjs(`${year}-10-01`), daysOff: 7 },
  // After 国庆节, so that it keeps its name when it falls into that week.
  { name: '中秋节', date: lunar(year, 8, 15), daysOff: 1 },
]

/** Festivals and days off, from the start of this month to the end of the month that is `months` later. */
export function holidays(today: Dayjs, months: number): Holiday[] {
  const first = today.startOf('month')
  const last = first.add(months, 'month').endOf('month')
  const byDate = new Map<string, Holiday>()
  for (let year = first.year(); year <= last.year(); year++) {
    for (const { name, date, daysOff } of festivalsIn(year)) {
      for (let index = 0; index < daysOff; index++) {
        const holidayDate = date.add(index, 'day').format(dateFormat)
        byDate.set(holidayDate, { holidayDate, holidayName: index ? '' : name, isHoliday: index ? 0 : 1, isRest: 2 })
      }
    }
  }
  return [...byDate.values()]
    .filter(({ holidayDate }) => holidayDate >= first.format(dateFormat) && holidayDate <= last.format(dateFormat))
    .sort((a, b) => a.holidayDate.localeCompare(b.holidayDate))
}
