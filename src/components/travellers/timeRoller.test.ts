import { expect, test, vi } from 'vitest'
import { linkedColumns } from '@/componentsV3/common/nv-roller/linkedColumns'
import { acceptedDay, dayColumns } from './timeRoller'

test('the roller gives a real day, and springs back from one that is refused', async () => {
  const roller = linkedColumns(() => dayColumns)
  const day = acceptedDay(day => day > '2024-06-30', roller.start)
  day.start('2024-01-31')
  await roller.start(day.accepted.value)
  await roller.turn(1, 2)
  expect(day.turn(roller.chosen)).toBe('2024-02-29')

  await roller.turn(1, 7)
  expect(day.turn(roller.chosen)).toBe('2024-02-29')
  await vi.waitFor(() => expect(roller.chosen.map(({ text }) => text)).toEqual(['2024年', '02月', '29日']))
})
