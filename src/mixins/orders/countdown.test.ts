import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { statusCountdown } from '@/components/orders/statusHeader'
import { confirmationClock, noDate } from './confirmationClock'
import { spanText } from './countdown'
import { noStatus, statusOfFields, withFillers } from './status'

beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-16 10:00') }))
afterEach(() => void vi.useRealTimers())

const seconds = (count: number) => vi.advanceTimersByTime(count * 1000)

/** The service's clock is years from the phone's. */
function counting(expireTime: string) {
  const status = ref({ ...noStatus, needCountdown: true, systemTime: '2020-01-01 08:00:00', expireTime })
  const onEnd = vi.fn()
  return { status, onEnd, ...statusCountdown(() => status.value, onEnd) }
}

test('the time left is the service\'s: empty for a second, then counted to one end', () => {
  const { timeLeft, onEnd } = counting('2020-01-01 08:01:30')
  const shown = [0, 1, 88, 1].map(step => (seconds(step), timeLeft.value))
  seconds(10)
  expect([shown, onEnd.mock.calls.length]).toEqual([['', '1分29秒', '1秒', ''], 1])
})

test.each([
  ['2020-01-02 08:00:01', '24时'],
  ['2020-01-01 09:00:06', '1时5秒'],
  ['2020-01-01 08:00:00', ''],
  ['', ''],
])('a second after a deadline of "%s" it reads "%s", and nothing reloads', (deadline, text) => {
  const { timeLeft, onEnd } = counting(deadline)
  seconds(1)
  expect([timeLeft.value, onEnd.mock.calls.length]).toEqual([text, 0])
})

test.each([['mm:ss', '1565:07'], ['HH:mm:ss', '26:05:07'], ['DD天HH时', '1天02时']])('in "%s" a span reads "%s"', (format, text) =>
  expect(spanText(93_907, format)).toBe(text))

test('time counts on while ticks stand still, and a new status ends the count', async () => {
  const { status, timeLeft, onEnd } = counting('2020-01-01 08:10:00')
  vi.setSystemTime(Date.now() + 300_000)
  seconds(1)
  expect(timeLeft.value).toBe('4分59秒')
  status.value = { ...status.value, needCountdown: false }
  await nextTick()
  seconds(600)
  expect([timeLeft.value, onEnd.mock.calls.length]).toEqual(['', 0])
})

test('the hotel\'s half hour runs out once, and then the hour is promised', () => {
  const onEnd = vi.fn()
  const { remaining, isOverdue, deadline } = confirmationClock(() => '2026-03-16 09:50:00', onEnd)
  expect([0, 1, 1199].map(step => (seconds(step), remaining.value))).toEqual(['--:--', '19:59', '00:00'])
  expect(isOverdue.value).toBe(false)
  seconds(5)
  expect([remaining.value, isOverdue.value, deadline.value?.format('HH:mm'), onEnd.mock.calls.length]).toEqual(['00:00', true, '10:50', 1])
})

test('no time is promised for a wait without a beginning', () => {
  const { isOverdue, deadline } = confirmationClock(() => noDate)
  expect([isOverdue.value, deadline.value]).toEqual([true, undefined])
})

test('a status takes its first placeholder, and a row is filled up to three', () => {
  expect(statusOfFields({ Status: ['20', '待支付', 'ProccessTime前，ProccessTime'], ProccessTime: '10:30' }))
    .toMatchObject({ value: 20, intro: '10:30前，ProccessTime', buttonList: [] })
  const row = (length: number) => withFillers(Array.from({ length }, () => ({ Type: 6, Name: '', Link: '', DescText: '' })))
  expect([0, 1, 4].map(length => row(length).map(({ Type }) => Type))).toEqual([[], [6, 10000, 10000], [6, 6, 6, 6]])
})
