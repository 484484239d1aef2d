import { watch } from 'vue'
import { countdownMixin, msUntil } from '@/mixins/orders/countdown'

/** Nobody can leave at a time that has passed, perhaps while the phone slept. `time` is empty for now. */
export function dropPastTime(time: () => string, drop: () => unknown) {
  const { start, stop } = countdownMixin(drop, { tickAtOnce: true })
  watch(time, time => time ? start(msUntil(time)) : stop(), { immediate: true, flush: 'sync' })
}
