import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { holidays } from './holidays'

test.each([
  [2025, '元旦 01-01, 除夕 01-28, 春节 01-29, 清明节 04-04, 劳动节 05-01, 端午节 05-31, 国庆节 10-01, 中秋节 10-06'],
  [2026, '元旦 01-01, 除夕 02-16, 春节 02-17, 清明节 04-05, 劳动节 05-01, 端午节 06-19, 中秋节 09-25, 国庆节 10-01'],
  [2027, '元旦 01-01, 除夕 02-05, 春节 02-06, 清明节 04-05, 劳动节 05-01, 端午节 06-09, 中秋节 09-15, 国庆节 10-01'],
  [2028, '元旦 01-01, 除夕 01-25, 春节 01-26, 清明节 04-04, 劳动节 05-01, 端午节 05-28, 国庆节 10-01, 中秋节 10-03'],
])('the festivals of %i are on their real days', (year, expected) => {
  const festivals = holidays(dayjs(`${year}-01-15`), 11).filter(({ isHoliday }) => isHoliday)
  expect(festivals.map(({ holidayName, holidayDate }) => `${holidayName} ${holidayDate.slice(5)}`).join(', ')).toBe(expected)
})

test('the calendar reaches into the next year, as far as it is asked', () => {
  expect(holidays(dayjs('2026-12-26'), 1).map(({ holidayDate }) => holidayDate)).toEqual(['2027-01-01'])
})
