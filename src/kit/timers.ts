import { onScopeDispose } from 'vue'

/** Resolves after the current state has been painted; for work that must not delay that. */
export function afterDrawing(): Promise<void> {
  return new Promise(resolve => 'requestAnimationFrame' in globalThis ? requestAnimationFrame(() => setTimeout(resolve)) : resolve())
}

/** Timers that end with the page, or the part, whose setup made them. */
export function pageTimers() {
  const running = new Set<ReturnType<typeof setTimeout>>()
  let isOver = false
  const stop = (timer?: ReturnType<typeof setTimeout>) => {
    clearTimeout(timer)
    if (timer) running.delete(timer)
  }
  const keep = (timer: ReturnType<typeof setTimeout>) => {
    if (isOver) stop(timer)
    else running.add(timer)
    return timer
  }
  onScopeDispose(() => {
    isOver = true
    running.forEach(stop)
  }, true)
  return {
    after(ms: number, run: () => void) {
      const timer = setTimeout(() => {
        running.delete(timer)
        run()
      }, ms)
      return keep(timer)
    },
    every: (ms: number, run: () => void) => keep(setInterval(run, ms)),
    stop,
  }
}
