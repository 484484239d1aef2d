import type { RollerColumn, RollerEntry } from '@/componentsV3/common/nv-roller/linkedColumns'

const now = { text: '现在', value: -1 }
const two = (number: number) => String(number).padStart(2, '0')
const numbers = (first: number, last: number, unit: string, step = 1) =>
  Array.from({ length: (last - first) / step + 1 }, (_, index) => first + index * step).map(value => ({ text: two(value) + unit, value }))

/** Day, hour and minute of an appointment: from half an hour on, in steps of ten minutes, for seven days. */
export function timeColumns(today = new Date()): RollerColumn[] {
  const earliest = new Date(today)
  earliest.setMinutes(Math.ceil((today.getMinutes() + 30) / 10) * 10)
  const skipped = Number(earliest.getDate() !== today.getDate())
  const days = Array.from({ length: 7 }, (_, index) => {
    const day = new Date(today.getFullYear(), today.getMonth(), today.getDate() + skipped + index)
    const [month, date, word] = [day.getMonth() + 1, day.getDate(), ['今天', '明天', '后天'][skipped + index]]
    const text = word ? `${two(month)}月${two(date)}日 ${word}` : `${month}月${date}日 周${'日一二三四五六'[day.getDay()]}`
    return { text, value: day.getFullYear() * 10_000 + month * 100 + date }
  })
  const isFirst = (day: RollerEntry) => day.value === days[0]!.value
  const minutesOf = (day: RollerEntry, hour: RollerEntry) =>
    numbers(isFirst(day) && hour.value === earliest.getHours() ? earliest.getMinutes() : 0, 50, '分', 10)
  return [
    { name: '日期', entries: () => days },
    { name: '小时', entries: day => isFirst(day) ? [now, ...numbers(earliest.getHours(), 23, '时')] : numbers(0, 23, '时'), place: () => 0 },
    { name: '分钟', entries: (day, hour) => hour.value === now.value ? [] : minutesOf(day, hour), place: () => 0 },
  ]
}

/** The wheels' values for "YYYY-MM-DD HH:mm". */
export const wheelsOf = (time: string) => time ? time.replaceAll('-', '').split(/[ :]/).map(Number) : []

/** Both are empty for "now", which has no minutes. */
export function formatDate([day, hour, minute]: RollerEntry[]) {
  if (!day || !hour || !minute) return { time: '', showtime: '' }
  return {
    time: `${String(day.value).replace(/(\d\d)(\d\d)$/, '-$1-$2')} ${two(hour.value)}:${two(minute.value)}`,
    showtime: `${day.text} ${hour.text} ${minute.text}`,
  }
}
