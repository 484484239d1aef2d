import { currentTime, dateHelper } from '@/common/calendar/date'

/** The name that a day was given when it was loaded or chosen. After midnight "明天" is today; a weekday's name holds. */
export const dayName = (day?: string, given = '') => given.endsWith('天') ? dateHelper.getWeek(day, currentTime()) : given
