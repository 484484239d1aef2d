import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatPickedTime, getDayOptions, getHourOptions, getMinuteOptions, toChineseDateText } from './timePicker'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const at = (time: string) => vi.setSystemTime(`2024-05-01T${time}:00+08:00`)
const [today, tomorrow] = ['2024年05月01日 今天', '2024年05月02日 明天']

test('the seven days', () => {
  at('23:59')
  expect(getDayOptions())
    .toEqual([today, tomorrow, '2024年05月03日 后天', '2024年05月04日 周六', '2024年05月05日 周日', '2024年05月06日 周一', '2024年05月07日 周二'])
})

test.each([
  ['10:20', today, ['现在', '10点', '11点'], 15],
  ['10:26', today, ['现在', '11点', '12点'], 14],
  ['23:40', today, ['现在'], 1],
  ['10:20', tomorrow, ['00点', '01点', '02点'], 24],
])('at %s, %s has the hours %j …', (time, day, first, count) => {
  at(time)
  const hours = getHourOptions(day)
  expect([hours.slice(0, 3), hours.length]).toEqual([first, count])
})

test.each([
  ['10:20', today, '10点', ['50分', '55分']],
  ['10:40', today, '11点', ['10分', '15分', '20分', '25分', '30分', '35分', '40分', '45分', '50分', '55分']],
  ['23:45', tomorrow, '00点', ['15分', '20分', '25分', '30分', '35分', '40分', '45分', '50分', '55分']],
  ['10:28', today, '10点', ['55分']],
  ['10:20', today, '现在', []],
])('at %s, %s %s has %j', (time, day, hour, minutes) => {
  at(time)
  expect(getMinuteOptions(day, hour)).toEqual(minutes)
})

test('an hour farther ahead has all minutes', () => {
  at('10:20')
  expect(getMinuteOptions(today, '11点')).toHaveLength(12)
})

test.each([
  ['现在出发', '现在出发'],
  ['2024年05月02日 明天 05点30分', '05月02日 明天 凌晨05:30'],
  ['2024年05月04日 周六 06点00分', '05月04日 周六 凌晨06:00'],
  ['2024年05月04日 周六 06点05分', '05月04日 周六 06:05'],
])('%s is shown as %s', (label, text) => {
  expect(formatPickedTime(label)).toBe(text)
})

test('slashes and colons become words', () => {
  expect(toChineseDateText('05/01 09:30')).toBe('05月01 09点30')
})
