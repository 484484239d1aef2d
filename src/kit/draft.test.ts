import { afterEach, expect, test, vi } from 'vitest'
import { draft, keepPagesInTab } from './draft'
import { keptState } from './frame/keptPages'
import { currentPage, openPage } from './page'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('what a reply brings while the app is in the background is kept as well', () => {
  vi.useFakeTimers()
  const document = Object.assign(new EventTarget(), { visibilityState: 'hidden' })
  vi.stubGlobal('document', document)
  vi.stubGlobal('addEventListener', () => {})
  keepPagesInTab()
  const costs = [300]
  openPage(() => ({ kept: draft('costs', () => costs) }))
  const kept = () => keptState(currentPage()!.id)?.drafts.costs
  document.dispatchEvent(new Event('visibilitychange'))
  expect(kept()).toEqual([300])
  costs.push(468)
  vi.advanceTimersByTime(1000)
  expect(kept()).toEqual([300, 468])
})
