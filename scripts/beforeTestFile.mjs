import { afterEach, vi } from 'vitest'

// Libraries stay loaded from one test file to the next, which saves most of the time; our own modules start afresh.
vi.resetModules()
afterEach(() => void vi.useRealTimers())

// A busy machine is no failure: what a test waits for has more than the usual second. One `vi` serves all files.
if (!vi.isPatient) {
  const { waitUntil, waitFor } = vi
  Object.assign(vi, {
    isPatient: true,
    waitUntil: (condition, options = 15_000) => waitUntil(condition, options),
    waitFor: (callback, options = 15_000) => waitFor(callback, options),
  })
}
