import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadAMap } from './aMap'

let script: { src?: string, onerror?: () => void }
let host: { AMap?: object, onAMapLoaded?: (refusal?: string) => void }

beforeEach(() => {
  vi.useFakeTimers()
  script = {}
  host = {}
  vi.stubGlobal('window', host)
  vi.stubGlobal('document', { createElement: () => script, head: { append: () => {} } })
})
afterEach(() => void vi.useRealTimers())

test('the map service is there with its plugins, or refuses its key, is out of reach, or comes too late', async () => {
  const refused = expect(loadAMap()).rejects.toThrow('INVALID_USER_KEY')
  host.onAMapLoaded!('INVALID_USER_KEY')
  await refused

  const unreachable = expect(loadAMap()).rejects.toThrow('no answer')
  script.onerror!()
  await unreachable

  const late = expect(loadAMap()).rejects.toThrow('too slow')
  host.AMap = {}
  await vi.advanceTimersByTimeAsync(20_000)
  await late
  await expect(loadAMap()).rejects.toThrow('too slow')

  host.onAMapLoaded!()
  expect(await loadAMap()).toBeTypeOf('function')
})
