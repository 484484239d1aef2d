import { computed, watch } from 'vue'
import { countdownMixin, countdownText, msUntil } from '@/mixins/orders/countdown'
import type { StatusEntity } from '@/mixins/orders/status'

/** The time left of a status, as text; each new status starts it anew. `onEnd` hears once that it has run out. */
export function statusCountdown(status: () => StatusEntity, onEnd: () => unknown, gap = '') {
  const { secondsLeft, isCounting, start, stop } = countdownMixin(onEnd)

  watch(status, ({ needCountdown, expireTime, systemTime }) => {
    const ms = msUntil(expireTime, systemTime)
    if (needCountdown && ms > 0) start(ms)
    else stop()
  }, { immediate: true })

  return { isCounting, timeLeft: computed(() => isCounting.value ? countdownText(secondsLeft.value, gap) : '') }
}
