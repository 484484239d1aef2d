import { asTime, currentTime, dateHelper } from '@/common/calendar/date'

export function dayText(day: ReturnType<typeof currentTime>, today: typeof day) {
  const name = dateHelper.getWeek(day, today)
  return `${day.format(name.endsWith('天') ? 'MM月DD日' : 'M月D日')} ${name}`
}

/** A day that was tomorrow when it was chosen may be today. */
export const timeText = (time: string, now = currentTime()) =>
  time ? `${dayText(asTime(time), now)} ${asTime(time).format('HH时 mm分')}` : '现在出发'
