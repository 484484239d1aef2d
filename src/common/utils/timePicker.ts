import { currentTime, dateHelper } from '../calendar/date'

const dayFormat = 'YYYY年MM月DD日'
const twoDigits = (number: number) => String(number).padStart(2, '0')
const dayOf = (label: string) => label.split(' ')[0]!

/** Today and the six days after it, such as "2024年05月01日 今天". */
export function getDayOptions(): string[] {
  const today = currentTime()
  return Array.from({ length: 7 }, (_, index) => {
    const day = today.add(index, 'day')
    return `${day.format(dayFormat)} ${dateHelper.getWeek(day, today)}`
  })
}

export function getHourOptions(day: string): string[] {
  const now = currentTime()
  const isToday = dayOf(day) === now.format(dayFormat)
  // A car comes half an hour after the call at the earliest, on a full five minutes.
  const first = isToday ? now.hour() + (now.minute() <= 25 ? 0 : 1) : 0
  const hours = Array.from({ length: 24 - first }, (_, index) => `${twoDigits(first + index)}点`)
  return isToday ? ['现在', ...hours] : hours
}

export function getMinuteOptions(day: string, hour: string): string[] {
  if (hour === '现在') return []
  const marks = Array.from({ length: 12 }, (_, index) => index * 5)
  const earliest = currentTime().add(30, 'minute')
  const isFirstHour = dayOf(day) + hour === earliest.format(`${dayFormat}HH点`)
  // Past the last mark, that one stays.
  const first = isFirstHour ? marks.findIndex(mark => mark >= earliest.minute()) : 0
  return marks.slice(first).map(mark => `${twoDigits(mark)}分`)
}

/** "2024年05月02日 明天 05点30分" becomes "05月02日 明天 凌晨05:30". */
export function formatPickedTime(label: string): string {
  if (label === '现在出发') return label
  const [day, word, time] = label.replaceAll('点', ':').replaceAll('分', '').split(' ') as [string, string, string]
  return `${day.slice('2024年'.length)} ${word} ${time <= '06:00' ? '凌晨' : ''}${time}`
}

export const toChineseDateText = (text: string) => text.replaceAll('/', '月').replaceAll(':', '点')
