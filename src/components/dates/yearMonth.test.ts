import { expect, test } from 'vitest'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { readMonth, yearMonthColumns, type YearMonthRange } from './yearMonth'

/** Opens the choice and turns its years; gives the months shown and the one chosen, after each step. */
function choose(range: YearMonthRange, ...years: number[]) {
  const roller = linkedColumns(() => yearMonthColumns(range))
  void roller.start(readMonth(range.nowDate).slice(0, 1))
  const months = () => {
    const texts = roller.wheels[1]!.entries.map(({ text }) => text)
    return `${roller.chosen.map(({ text }) => text).join('-')} of ${texts[0]}-${texts.at(-1)}`
  }
  const steps = [months()]
  for (const year of years) {
    void roller.turn(0, year)
    steps.push(months())
  }
  return { steps, years: roller.wheels[0]!.entries.map(({ value }) => value) }
}

test('from now on: the month keeps its place in other years, and begins anew in this one', () => {
  const { steps, years } = choose({ type: '1', startDate: '2025-4', endDate: '2085-4', nowDate: '2025-4' }, 2026, 2025)
  expect([years.length, years[0], years.at(-1)]).toEqual([61, 2025, 2085])
  expect(steps).toEqual(['2025-04 of 04-12', '2026-01 of 01-12', '2025-04 of 04-12'])
})

test('up to now: the years run backwards, and this one ends with the current month', () => {
  const { steps, years } = choose({ type: '2', startDate: '2025-04', endDate: '2023-04', nowDate: '2025-04' }, 2024, 2025)
  expect(years).toEqual([2025, 2024, 2023])
  expect(steps).toEqual(['2025-04 of 01-04', '2024-04 of 01-12', '2025-04 of 01-04'])
  expect(choose({ type: '2', startDate: '2025-1', endDate: '2023-1', nowDate: '2025-1' }).steps).toEqual(['2025-01 of 01-01'])
})

test('any other type has all months; without dates there is nothing to choose yet', () => {
  expect(choose({ startDate: '2025-4', endDate: '2026-4', nowDate: '2025-4' }, 2026).steps)
    .toEqual(['2025-01 of 01-12', '2026-01 of 01-12'])
  expect(choose({ type: '1', startDate: '', endDate: '', nowDate: '' }).years).toEqual([])
})
