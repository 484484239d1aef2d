import { ChinaTime } from '../calendar/chinaTime'
import { asTime, type DateValue } from '../calendar/date'
import { deepMerge } from './deepMerge'

const isA = (type: string) => (value: unknown) => typeof value === type
const isOfClass = (name: string) => (value: unknown) => Object.prototype.toString.call(value) === `[object ${name}]`
const isDate = (value: unknown) => value instanceof ChinaTime || isOfClass('Date')(value)

/** For what a text leaves out or does not write as a number, from the year down to the milliseconds. */
const defaults = [2020, 12, 18, 0, 0, 0, 0]

/** A value beyond its range runs on into the next unit. */
function readDate(text: string) {
  const written = text.replace(/[/:-]/g, '.').replaceAll('T', ' ').replace(' ', '.').replace('Z', '').split('.')
  const [year, month, day, hour, minute, second, ms] = defaults.map((value, index) => {
    const part = written[index]?.trim()
    return part && Number.isFinite(Number(part)) ? Math.trunc(Number(part)) : value
  }) as [number, number, number, number, number, number, number]
  return asTime('2000-01-01')
    .add((year - 2000) * 12 + month - 1, 'month')
    .add(day - 1, 'day')
    .add(((hour * 60 + minute) * 60 + second) * 1000 + ms, 'millisecond')
}

/** Of a date, each of its parts with two digits and without a leading zero, and the ways to write it. */
export function formatDate(value: DateValue) {
  const dt = typeof value === 'string' ? readDate(value) : asTime(value)
  const [YYYY, MM, M, DD, D, hh, h, mm, m, ss, s] = dt.format('YYYY MM M DD D HH H mm m ss s').split(' ')
  const ms = dt.valueOf() - dt.startOf('second').valueOf()
  const [ms2, ms3, ms4] = [2, 3, 4].map(length => String(ms).padStart(length, '0'))
  return {
    YYYY, MM, M, DD, D, hh, h, mm, m, ss, s, ms, ms2, ms3, ms4, dt,
    f1: `${YYYY}-${MM}-${DD}`,
    f2: `${YYYY}年${M}月${D}日`,
    f3: `${YYYY}-${M}-${D} ${hh}:${mm}`,
    f4: `${h}:${m}:${s}`,
    f5: `${MM}-${DD}`,
    f6: `${YYYY}-${MM}`,
    f7: `${YYYY}年${M}月`,
    f8: `${h}:${m}`,
    f9: `${M}月${D}日`,
  }
}

const units = [[1e8, '亿'], [1e4, '万'], [1e3, '千'], [100, '百'], [10, '十']] as const

function readNumber(number: number): string {
  const [unit, name] = units.find(([unit]) => number >= unit) ?? []
  if (!unit) return '零一二三四五六七八九'[number]!
  const rest = number % unit
  return readNumber(Math.floor(number / unit)) + name + (rest ? (rest < unit / 10 ? '零' : '') + readNumber(rest) : '')
}

/** A whole number from 0 on: 105 is "一百零五". */
const numberToChinese = (number: number) => readNumber(number).replace(/^一十/, '十')

const letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789'

export const GeneralUtil = {
  isString: isA('string'),
  isNumber: isA('number'),
  isBoolean: isA('boolean'),
  isFunction: isA('function'),
  isObject: isOfClass('Object'),
  isArray: Array.isArray,
  isDate,
  formatDate,
  numberToChinese,
  deepMargeObject: deepMerge,
  /** Runs them one after another, and gives their results in that order. */
  async asyncTasks<Result>(tasks: (() => Result | Promise<Result>)[]) {
    const results: Result[] = []
    for (const task of tasks) results.push(await task())
    return results
  },
  isAbsoluteURL: (address: string) => /^([a-z][a-z\d+.-]*:)?\/\//i.test(address),
  combineURLs: (base: string, address = '') => address ? `${base.replace(/\/+$/, '')}/${address.replace(/^\/+/, '')}` : base,
  /** Of letters and digits. It guards no secret. */
  randomString: (length = 32) => Array.from({ length }, () => letters[Math.floor(Math.random() * letters.length)]).join(''),
}
