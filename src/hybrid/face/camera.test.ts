import { afterEach, expect, test, vi } from 'vitest'
import { openCamera } from './camera'

afterEach(() => vi.useRealTimers())

test('a silent camera is asked six times and then given up; what it sends later is closed', async () => {
  vi.useFakeTimers()
  const answers: ((stream: object) => void)[] = []
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: () => new Promise(resolve => answers.push(resolve)) } })
  const outcome = openCamera(390).catch(() => 'failed')
  await vi.advanceTimersByTimeAsync(899)
  expect(answers).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(30_000)
  expect([answers.length, await outcome]).toEqual([6, 'failed'])

  const stop = vi.fn()
  answers[0]!({ getTracks: () => [{ stop }] })
  await vi.advanceTimersByTimeAsync(0)
  expect(stop).toHaveBeenCalled()
})
