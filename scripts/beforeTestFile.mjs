import { afterEach, vi } from 'vitest'

// Libraries stay loaded from one test file to the next, which saves most of the time; our own modules start afresh.
vi.resetModules()
afterEach(() => void vi.useRealTimers())
