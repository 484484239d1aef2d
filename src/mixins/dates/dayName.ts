import { currentTime, dateHelper } from '@/common/calendar/date'

/** The name that a day was given when it was loaded or chosen. After midnight "明天" is today; a weekday's name holds. */
export const dayName = (day?: string, given = '') => given.endsWith('天') ? dateHelper.getWeek(day, currentTime()) : given

/** "+1" where one arrives the day after; over the date line it may be "-1". */
export const daysLater = (days: number) => days ? `${days > 0 ? '+' : ''}${days}` : ''
