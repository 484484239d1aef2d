import { ref } from 'vue'
import { pageTimers } from '@/kit/timers'

/** A figure that counts up from now on: quickly to 75, then slowly, and never to 100. */
export function progressMixin() {
  const timers = pageTimers()
  const progress = ref(0)

  function countOn() {
    if (progress.value >= 99) return
    timers.after(progress.value < 75 ? 40 : 280, () => {
      progress.value++
      countOn()
    })
  }
  countOn()

  return progress
}
