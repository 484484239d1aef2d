import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cancelCost } from './cancelCost'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('who thinks for a while is asked again only where cancelling has become dearer', async () => {
  const prices = [0, 0, 5, 5, 8]
  const asked: number[] = []
  let wait = 20_000
  const cost = cancelCost(async () => ({ LostAmount: prices.shift()! }), async ({ LostAmount }) => {
    asked.push(LostAmount)
    vi.advanceTimersByTime(wait)
    wait = 1000
    return LostAmount < 8
  })
  expect([await cost.agree(), asked, cost.isFree()]).toEqual([true, [0], true])
  vi.advanceTimersByTime(20_000)
  expect([await cost.agree(), asked, cost.isFree()]).toEqual([true, [0, 5], false])
  expect([await cost.agree(), prices]).toEqual([true, [5, 8]])
  vi.advanceTimersByTime(20_000)
  expect([await cost.agree(), asked]).toEqual([true, [0, 5]])
  vi.advanceTimersByTime(20_000)
  expect([await cost.agree(), asked]).toEqual([false, [0, 5, 8]])
})
