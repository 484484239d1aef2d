import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { stamp } from '@/common/clock'
import type { LngLat } from '@/components/map/engine'
import { keepsStart } from './movedRider'

const start: LngLat = [121.47, 31.23]
const near: LngLat = [121.474, 31.23]
const away: LngLat = [121.48, 31.23]
const beyond: LngLat = [121.489, 31.23]
const far: LngLat = [121.5, 31.23]
const hours = 300

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['has left', start, hours, '', async () => away, 1, 1],
  ['is still there', start, hours, '', async () => near, 1, 0],
  ['was just found there', start, 4, '', async () => away, 0, 0],
  ['was led to a set point and has left', away, hours, '', async () => far, 1, 1],
  ['was led to a set point and has not moved', away, hours, '', async () => away, 1, 0],
  ['was led to a set point and is on his way there', beyond, hours, '', async () => away, 1, 0],
  ['has chosen it away from himself', far, hours, '', async () => away, 0, 0],
  ['was not found when he chose it', undefined, hours, '', async () => away, 0, 0],
  ['leaves it later', start, hours, '2026-03-17 10:00', async () => away, 0, 0],
  ['lets nobody locate him', start, hours, '', () => Promise.reject(new Error('denied')), 1, 0],
  ['is not found in time', start, hours, '', () => new Promise<undefined>(() => {}), 1, 0],
])('of the start, a rider who %s', async (_, seen, minutes, time, find, looks, questions) => {
  const rider = seen && { point: seen, at: stamp() - minutes * 60_000 }
  const locate = vi.fn<() => Promise<LngLat | undefined>>(find)
  async function tap(confirm: boolean) {
    const kept = keepsStart({ name: '甲', point: start, time, rider }, locate, () => true)
    await vi.advanceTimersByTimeAsync(5000)
    const { length } = dialogs.modals
    dialogs.modals[0]?.close({ confirm, cancel: !confirm })
    return [locate.mock.calls.length, length, await kept]
  }
  expect(await tap(false)).toEqual([looks, questions, !questions])
  // Who wants the car there after all is asked no more.
  if (questions) expect([await tap(true), await tap(true)]).toEqual([[2, 1, true], [2, 0, true]])
})
