import { expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { rowGroups } from './rowGroups'

const numbers = (from: number, length: number) => Array.from({ length }, (_, index) => from + index)

test('further rows all arrive, group by group, and leave the groups before them alone', async () => {
  const rows = shallowRef(numbers(0, 10))
  const groups = rowGroups(() => rows.value)
  const [first] = groups.value
  expect(groups.value.flat()).toEqual(rows.value)

  rows.value = numbers(0, 50)
  await nextTick()
  expect(groups.value.flat().length).toBeLessThan(50)
  await vi.waitFor(() => expect(groups.value.flat()).toEqual(rows.value))
  expect(groups.value[0]).toBe(first)
})

test('whoever has gone past them waits for no group', async () => {
  const rows = shallowRef(numbers(0, 10))
  const isAwaited = vi.fn(() => true)
  const groups = rowGroups(() => rows.value, 3, isAwaited)
  rows.value = numbers(0, 1010)
  await vi.waitFor(() => expect(groups.value.flat()).toEqual(rows.value))
  expect(isAwaited.mock.calls.length).toBeLessThan(25)
})

test.each([['another', numbers(100, 40)], ['a shorter', numbers(0, 4)], ['an empty', []]])('%s list shows whole', async (_, next) => {
  const rows = shallowRef(numbers(0, 10))
  const groups = rowGroups(() => rows.value)
  rows.value = numbers(0, 50)
  await nextTick()
  rows.value = next
  await nextTick()
  expect(groups.value.flat()).toEqual(next)
})
