import { chinaOffset } from '../clock'

const spans = { millisecond: 1, second: 1000, minute: 60_000, hour: 3_600_000, day: 86_400_000, week: 7 * 86_400_000 }
export type DateUnit = keyof typeof spans | 'month' | 'year'

/** A text is China's time, "YYYY-MM-DD" or "YYYY/MM/DD" with or without a time of day; a number is an instant in ms. */
export type DateValue = string | number | Date | ChinaTime

const written = /^(\d{4})[-/]?(\d{1,2})?[-/]?(\d{0,2})[T\s]*(\d{1,2})?:?(\d{1,2})?:?(\d{1,2})?[.:]?(\d{1,3})?\d*$/i
const hasZone = /Z$|T.*[+-]\d\d:?\d\d$/i

function digitsOf(text: string) {
  if (hasZone.test(text)) return Date.parse(text) + chinaOffset
  const [, year, month, day, hour, minute, second, fraction = ''] = written.exec(text) ?? []
  const [h = 0, m = 0, s = 0] = [hour, minute, second].map(part => Number(part ?? 0))
  return Date.UTC(Number(year), Number(month ?? 1) - 1, Number(day || 1), h, m, s, Number(fraction.padEnd(3, '0')))
}

/**
 * The service speaks China's time, and so does this: it reads and writes that, wherever the phone is. It keeps its digits as
 * UTC, since a phone's own zone may lack an hour of them or have one twice. A missing date is invalid, and written as nothing.
 */
export class ChinaTime {
  declare private digits: Date

  constructor(date?: DateValue | null) {
    this.digits = new Date(typeof date === 'string' ? digitsOf(date) : (date?.valueOf() ?? Number.NaN) + chinaOffset)
  }

  valueOf() {
    return this.digits.getTime() - chinaOffset
  }

  year() {
    return this.digits.getUTCFullYear()
  }

  /** From 0 on */
  month() {
    return this.digits.getUTCMonth()
  }

  /** Of the month */
  date() {
    return this.digits.getUTCDate()
  }

  /** Of the week, from Sunday's 0 on */
  day() {
    return this.digits.getUTCDay()
  }

  hour() {
    return this.digits.getUTCHours()
  }

  minute() {
    return this.digits.getUTCMinutes()
  }

  second() {
    return this.digits.getUTCSeconds()
  }

  /** A day that the month lacks runs on into the next one. */
  onDate(date: number) {
    return this.at(this.year(), this.month(), date)
  }

  daysInMonth() {
    return this.at(this.year(), this.month() + 1, 0).date()
  }

  /** In whole months, a day that the new month lacks becomes its last. */
  add(amount: number, unit: DateUnit): ChinaTime {
    if (unit !== 'month' && unit !== 'year') return new ChinaTime(this.valueOf() + amount * spans[unit])
    const first = this.at(this.year(), this.month() + amount * (unit === 'year' ? 12 : 1), 1)
    return first.onDate(Math.min(this.date(), first.daysInMonth()))
  }

  startOf(unit: DateUnit): ChinaTime {
    if (unit === 'week') return this.startOf('day').add(-this.day(), 'day')
    if (unit !== 'month' && unit !== 'year') {
      const length = spans[unit]
      return new ChinaTime(this.valueOf() - (this.digits.getTime() % length + length) % length)
    }
    return this.at(this.year(), unit === 'year' ? 0 : this.month(), 1).startOf('day')
  }

  /** From the other to this, in whole units. */
  diff(other: DateValue, unit: DateUnit = 'millisecond') {
    const from = new ChinaTime(other)
    if (unit !== 'month' && unit !== 'year') return Math.trunc((this.valueOf() - from.valueOf()) / spans[unit]) + 0
    const months = (this.year() - from.year()) * 12 + this.month() - from.month()
    const rest = Math.sign(this.valueOf() - from.add(months, 'month').valueOf())
    return Math.trunc((rest * months < 0 ? months + rest : months) / (unit === 'year' ? 12 : 1))
  }

  /** By a unit: no time of a day is before another of it by "day". */
  isBefore(other: DateValue, unit: DateUnit = 'millisecond') {
    return this.startOf(unit).valueOf() < new ChinaTime(other).startOf(unit).valueOf()
  }

  isAfter(other: DateValue, unit?: DateUnit) {
    return new ChinaTime(other).isBefore(this, unit)
  }

  isSame(other: DateValue, unit: DateUnit = 'millisecond') {
    return this.startOf(unit).valueOf() === new ChinaTime(other).startOf(unit).valueOf()
  }

  /** YYYY, MM or M, DD or D, HH or H, mm or m, ss or s */
  format(pattern: string) {
    if (Number.isNaN(this.valueOf())) return ''
    const parts: Record<string, number> = { M: this.month() + 1, D: this.date(), H: this.hour(), m: this.minute(), s: this.second() }
    return pattern
      .replace('YYYY', String(this.year()).padStart(4, '0'))
      .replace(/([MDHms])\1?/g, letters => String(parts[letters[0]!]).padStart(letters.length, '0'))
  }

  private at(year: number, month: number, date: number) {
    const timeOfDay = this.valueOf() - this.startOf('day').valueOf()
    return new ChinaTime(Date.UTC(year, month, date) - chinaOffset + timeOfDay)
  }
}
