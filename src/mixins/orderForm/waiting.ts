import { pageTimers } from '@/kit/timers'
import { Toast } from '@/common/feedback'

/** ms after which a submission stops waiting for the form's checks. */
export const waitLimit = 20_000

/** Waits for a form's checks by looking at intervals. With the page the looking ends, and nothing follows. */
export function waitingMixin(interval: number) {
  const timers = pageTimers()

  /** False when the time is up, which `tellTimeIsUp` says. */
  return (isOver: () => boolean) => new Promise<boolean>((resolve) => {
    let waited = 0
    const timer = timers.every(interval, () => {
      waited += interval
      const hasEnded = isOver()
      if (!hasEnded && waited < waitLimit) return
      timers.stop(timer)
      resolve(hasEnded)
    })
  })
}

export const tellTimeIsUp = () => Toast('订单校验超时，请稍后重试')
