import { ref } from 'vue'
import { pageTimers } from '@/kit/timers'
import { asDay, currentTime, dateFormatHelper } from '@/common/calendar/date'
import type { RollerColumn } from '@/componentsV3/common/nv-roller/linkedColumns'

const twoDigits = (value: number) => String(value).padStart(2, '0')
const numbers = (first: number, count: number, unit: string) =>
  Array.from({ length: count }, (_, index) => ({ value: first + index, text: twoDigits(first + index) + unit }))

export const dayColumns: RollerColumn[] = [
  { name: '年份', entries: () => numbers(currentTime().year() - 118, 219, '年') },
  { name: '月份', entries: () => numbers(1, 12, '月') },
  {
    name: '日期',
    entries: (year, month) => numbers(1, dateFormatHelper.MaxDayOfDate(`${year!.value}-${month!.value}`), '日'),
    place: (days, position) => Math.min(position, days.length - 1),
  },
]

/** The day on a roller that refuses some: from those it springs back to the last one accepted. */
export function acceptedDay(isRefused: (day: string) => boolean | undefined, turnTo: (values: number[]) => unknown) {
  const accepted = ref<number[]>([])
  const timers = pageTimers()
  let spring: ReturnType<typeof timers.after> | undefined
  const asText = (values: number[]) => values.map(twoDigits).join('-')

  function start(day?: string) {
    accepted.value = asDay(day || currentTime()).split('-').map(Number)
  }

  /** Gives the accepted day, "YYYY-MM-DD". */
  function turn(entries: { value: number }[]) {
    const values = entries.map(({ value }) => value)
    timers.stop(spring)
    if (isRefused(asText(values))) spring = timers.after(100, () => turnTo(accepted.value))
    else accepted.value = values
    return asText(accepted.value)
  }

  return { accepted, start, turn }
}
