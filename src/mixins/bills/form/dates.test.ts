import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { asBound, dateColumns, type DateRange, dateRecord, openingValues } from './dates'
import { noDate } from './noDate'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 5, 10, 30) }))
afterEach(() => void vi.useRealTimers())

function opened(range: DateRange, date?: string) {
  const roller = linkedColumns(() => dateColumns(range))
  void roller.start(openingValues(range, date))
  const spans = () => roller.wheels.map(({ entries }) => `${entries[0]!.text}-${entries.at(-1)!.text}`)
  return { turn: roller.turn, spans, date: () => dateRecord(roller.chosen.map(({ value }) => value)).f3 }
}

test('a date that is not chosen leaves its bound open: a year back, five ahead', async () => {
  const { turn, spans, date } = opened({ start: asBound(noDate), end: asBound(noDate), fields: 'day' })
  expect([spans()[0], date()]).toEqual(['2023年-2029年', '2024-3-5 00:00'])
  await turn(0, 2023)
  expect(spans().slice(1)).toEqual(['3月-12月', '5日-31日'])
  await turn(0, 2029)
  expect(spans().slice(1)).toEqual(['1月-3月', '1日-5日'])
})

test('a column keeps its number where that is still offered, else takes its first', async () => {
  const { turn, date } = opened({ fields: 'minute' }, '2024-1-31 09:05')
  await turn(1, 3)
  expect(date()).toBe('2024-3-31 09:05')
  await turn(1, 2)
  expect(date()).toBe('2024-2-1 09:05')
})

test.each([
  [{ start: '2024-4-1 00:00' }, [2024, 4, 1]],
  [{ end: '2024-3-5 00:00' }, [2024, 3, 5]],
])('with %o the picker opens at %o', (bounds, values) => {
  expect(openingValues({ ...bounds, fields: 'day' })).toEqual(values)
})
