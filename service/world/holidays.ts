import type { Dayjs } from 'dayjs'
import type { Holiday } from '../../src/common/endpoints/member'

/** The festival is on Friday next week, with a free weekend behind it; for that, the Sunday before is worked. */
export function holidays(today: Dayjs): Holiday[] {
  const friday = today.day(5 + 7)
  const entry = (days: number, isRest: number, holidayName = ''): Holiday => ({
    holidayDate: friday.add(days, 'day').format('YYYY-MM-DD'),
    holidayName,
    isHoliday: holidayName ? 1 : 0,
    isRest,
  })
  return [entry(-5, 1), entry(0, 2, '中秋节'), entry(1, 2), entry(2, 2)]
}
