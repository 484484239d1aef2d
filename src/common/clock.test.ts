import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { asDay, asTime, currentDay, currentTime } from './calendar/date'
import { setClock, setClockBy } from './clock'
import { globalData } from './globalData'

const home = process.env.TZ
beforeEach(() => void (globalData.clockLag = 0))
afterEach(() => {
  process.env.TZ = home
  vi.useRealTimers()
})

test.each([
  // The phone's day is the one before China's, the one after it, and each night on which its clocks are changed.
  ['America/New_York', '2026-03-15T13:00:00-04:00', '2026-03-16 01:00:00'],
  ['Europe/London', '2026-03-15T23:30:00+00:00', '2026-03-16 07:30:00'],
  ['Pacific/Auckland', '2026-03-17T01:00:00+13:00', '2026-03-16 20:00:00'],
  ['Asia/Tokyo', '2026-03-17T00:30:00+09:00', '2026-03-16 23:30:00'],
  ['America/New_York', '2026-03-08T01:59:59-05:00', '2026-03-08 14:59:59'],
  ['America/New_York', '2026-03-07T13:30:00-05:00', '2026-03-08 02:30:00'],
  ['America/New_York', '2026-11-01T01:30:00-05:00', '2026-11-01 14:30:00'],
  ['Europe/London', '2026-03-28T17:30:00+00:00', '2026-03-29 01:30:00'],
])('in %s at %s it is %s, whatever the phone\'s clock says', (zone, instant, china) => {
  process.env.TZ = zone
  for (const days of [0, 1, -1]) {
    vi.useFakeTimers({ now: Date.parse(instant) + days * 86_400_000 })
    if (days) setClock(china)
    const now = currentTime()
    expect([now.format('YYYY-MM-DD HH:mm:ss'), currentDay(), now.valueOf()]).toEqual([china, china.slice(0, 10), Date.parse(instant)])
    expect([asTime(china).diff(now), now.diff(china), now.isSame(china), asTime(instant).diff(now)]).toEqual([0, 0, true, 0])
    expect(now.startOf('day').format('MM-DD HH:mm')).toBe(`${china.slice(5, 10)} 00:00`)
  }
})

test.each(['America/New_York', 'Europe/London', 'Asia/Shanghai'])('in %s no hour of China\'s year is missing or comes twice', (zone) => {
  process.env.TZ = zone
  const first = asTime('2026-01-01 00:30')
  const hours = Array.from({ length: 365 * 24 }, (_, index) => first.add(index, 'hour'))
  expect(new Set(hours.map(hour => hour.format('YYYY-MM-DD HH:mm'))).size).toBe(hours.length)
  expect(hours.every(hour => asTime(hour.format('YYYY-MM-DD HH:mm')).valueOf() === hour.valueOf())).toBe(true)
  expect(asDay(first.add(2, 'month').add(30, 'day').add(1, 'month'))).toBe('2026-04-30')
})

test('an answer that the phone has slept over does not set the clock; it is asked again', async () => {
  vi.useFakeTimers({ now: Date.parse('2026-03-16T22:00:00+08:00') })
  const answers = ['2026-03-16 22:00:01', '2026-03-17 08:00:00']
  await setClockBy(async () => {
    if (answers.length === 2) vi.setSystemTime('2026-03-17T08:00:00+08:00')
    return answers.shift()
  })
  expect(currentDay()).toBe('2026-03-17')
})
