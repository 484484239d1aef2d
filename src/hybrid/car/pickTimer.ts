import { currentTime } from '@/common/calendar/date'
import type { RollerColumn, RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'
import { dayText } from './timeText'

const now = { text: '现在', value: -1 }
const two = (number: number) => String(number).padStart(2, '0')
const numbers = (first: number, last: number, unit: string, step = 1) =>
  Array.from({ length: (last - first) / step + 1 }, (_, index) => first + index * step).map(value => ({ text: two(value) + unit, value }))

/** Day, hour and minute of an appointment: from half an hour on, in steps of ten minutes, for seven days. */
export function timeColumns(start = currentTime()): RollerColumn[] {
  const earliest = start.add(Math.ceil((start.minute() + 30) / 10) * 10 - start.minute(), 'minute')
  const skipped = Number(!earliest.isSame(start, 'day'))
  const days = Array.from({ length: 7 }, (_, index) => {
    const day = start.add(skipped + index, 'day')
    return { text: dayText(day, start), value: Number(day.format('YYYYMMDD')) }
  })
  const isFirst = (day: RollerEntry) => day.value === days[0]!.value
  const minutesOf = (day: RollerEntry, hour: RollerEntry) =>
    numbers(isFirst(day) && hour.value === earliest.hour() ? earliest.minute() : 0, 50, '分', 10)
  return [
    { name: '日期', entries: () => days },
    { name: '小时', entries: day => isFirst(day) ? [now, ...numbers(earliest.hour(), 23, '时')] : numbers(0, 23, '时'), place: () => 0 },
    { name: '分钟', entries: (day, hour) => hour.value === now.value ? [] : minutesOf(day, hour), place: () => 0 },
  ]
}

/** The wheels' values for "YYYY-MM-DD HH:mm". */
export const wheelsOf = (time: string) => time ? time.replaceAll('-', '').split(/[ :]/).map(Number) : []

/** Empty for "now", which has no minutes. */
export const formatDate = ([day, hour, minute]: RollerEntry[]) => day && hour && minute
  ? `${String(day.value).replace(/(\d\d)(\d\d)$/, '-$1-$2')} ${two(hour.value)}:${two(minute.value)}`
  : ''
