import dayjs, { type ConfigType, type Dayjs } from 'dayjs'
import utc from 'dayjs/plugin/utc'
import { chinaOffset, stamp } from '../clock'

/** What dayjs shows only to its plugins. */
interface Inside {
  /** The digits of the clock, as UTC */
  $d: Date
  /** With `utc`, the date is digits already: dayjs passes them from one value to the next. */
  parse(config: { date?: ConfigType, utc?: boolean }): void
  valueOf(): number
  /** "s" asks for the digits */
  toDate(kind?: string): Date
}

const isInstant = (date: ConfigType) =>
  typeof date === 'string' ? /Z$|T.*[+-]\d\d:?\d\d$/i.test(date) : date !== null

/**
 * The service speaks China's time, and so does every `Dayjs`: it reads and writes that, wherever the phone is. It keeps its
 * digits as UTC, since a phone's own zone may lack an hour of them or have one twice.
 */
function chinaTime(_: unknown, { prototype }: typeof Dayjs) {
  const inside = prototype as unknown as Inside
  const { parse } = inside
  inside.parse = function (config) {
    const { date, utc } = config
    if (!utc && isInstant(date)) config.date = new Date((date === undefined ? stamp() : new Date(date as string).getTime()) + chinaOffset)
    config.utc = true
    parse.call(this, config)
  }
  inside.valueOf = function () {
    return this.$d.getTime() - chinaOffset
  }
  inside.toDate = function (kind) {
    return new Date(kind === 's' ? this.$d : this.valueOf())
  }
}

dayjs.extend(utc)
dayjs.extend(chinaTime)
export { dayjs }
