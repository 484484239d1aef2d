import { expect, test } from 'vitest'
import { linkedColumns, type RollerColumn, type RollerEntry } from './linkedColumns'

const numbers = (first: number, last: number): RollerEntry[] =>
  Array.from({ length: last - first + 1 }, (_, index) => ({ text: String(first + index), value: first + index }))

const day: RollerColumn[] = [
  { name: '年份', entries: () => numbers(2024, 2026) },
  { name: '月份', entries: () => numbers(1, 12) },
  {
    name: '日期',
    entries: (year, month) => numbers(1, new Date(year!.value, month!.value, 0).getDate()),
    place: (days, position) => Math.min(position, days.length - 1),
  },
]

test('a day that the new month lacks gives way to its last one', async () => {
  const roller = linkedColumns(() => day)
  const shown = () => roller.chosen.map(({ value }) => value)
  await roller.start([2025, 1, 31])
  expect(shown()).toEqual([2025, 1, 31])
  void roller.turn(1, 2)
  expect(shown()).toEqual([2025, 2, 28])
  void roller.turn(0, 2024)
  void roller.turn(2, 29)
  expect(shown()).toEqual([2024, 2, 29])
  void roller.turn(0, 2026)
  expect(shown()).toEqual([2026, 2, 28])
})

/** Provinces 1 and 2 with cities 11, 12 and 21, 22, each with one district. */
function regions() {
  const waiting: { province: number, answer(): void, fail(): void }[] = []
  const roller = linkedColumns(() => [
    { name: '省', entries: () => numbers(1, 2) },
    {
      name: '市',
      entries: province => new Promise((resolve, reject) => {
        const { value } = province!
        waiting.push({
          province: value,
          answer: () => resolve(numbers(value * 10 + 1, value * 10 + 2)),
          fail: () => reject(new Error('no reply')),
        })
      }),
    },
    { name: '区', entries: (_, city) => numbers(city!.value * 10, city!.value * 10) },
  ])
  return { roller, waiting, shown: () => roller.chosen.map(({ value }) => value) }
}

test('it opens where the chosen ids are, also where they were written otherwise', async () => {
  const { roller, waiting, shown } = regions()
  const opening = roller.start(['2', '22', '220'] as never[])
  waiting[0]!.answer()
  await opening
  expect(shown()).toEqual([2, 22, 220])
})

test('lower columns are empty while they load; only the newest choice fills them', async () => {
  const { roller, waiting, shown } = regions()
  const opening = roller.start([1, 12])
  expect([shown(), roller.missing]).toEqual([[1], 1])
  waiting[0]!.answer()
  await opening
  expect([shown(), roller.missing]).toEqual([[1, 12, 120], undefined])

  const turns = [roller.turn(0, 2), roller.turn(0, 1), roller.turn(0, 2)]
  expect(shown()).toEqual([2])
  waiting[3]!.answer()
  waiting[2]!.answer()
  waiting[1]!.fail()
  await Promise.all(turns)
  expect(shown()).toEqual([2, 21, 210])
})

test('a failed load leaves them empty until it is tried again', async () => {
  const { roller, waiting, shown } = regions()
  const opening = roller.start([2, 22])
  waiting[0]!.fail()
  await expect(opening).rejects.toThrow('no reply')
  expect([shown(), roller.missing, roller.hasFailed]).toEqual([[2], 1, true])
  const again = roller.retry()
  expect(roller.hasFailed).toBe(false)
  waiting[1]!.answer()
  await again
  expect([shown(), roller.missing]).toEqual([[2, 22, 220], undefined])
})

test('a column with nothing to offer leaves none for those after it', async () => {
  const roller = linkedColumns(() => [
    { name: '时', entries: () => numbers(1, 1) },
    { name: '分', entries: () => [] },
    { name: '秒', entries: () => numbers(1, 2) },
  ])
  await roller.start([])
  expect([roller.chosen.length, roller.missing]).toEqual([1, undefined])
})
