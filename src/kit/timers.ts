import { onScopeDispose } from 'vue'

/** Timers that end with the page, or the part, whose setup made them. */
export function pageTimers() {
  const running = new Set<ReturnType<typeof setTimeout>>()
  const stop = (timer?: ReturnType<typeof setTimeout>) => {
    clearTimeout(timer)
    if (timer) running.delete(timer)
  }
  onScopeDispose(() => running.forEach(stop), true)
  return {
    after(ms: number, run: () => void) {
      const timer = setTimeout(() => {
        running.delete(timer)
        run()
      }, ms)
      running.add(timer)
      return timer
    },
    every(ms: number, run: () => void) {
      const timer = setInterval(run, ms)
      running.add(timer)
      return timer
    },
    stop,
  }
}
