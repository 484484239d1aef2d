import { ref } from 'vue'
import { pageTimers } from '@/kit/timers'

/** A figure that counts up while a reply is awaited: quickly to 75, then slowly, and never to 100. */
export function progressMixin() {
  const timers = pageTimers()
  const loadingSeatProgress = ref(0)
  let timer: ReturnType<typeof timers.after> | undefined

  function countOn() {
    if (loadingSeatProgress.value >= 99) return
    timer = timers.after(loadingSeatProgress.value < 75 ? 40 : 280, () => {
      loadingSeatProgress.value++
      countOn()
    })
  }

  const endLoading = () => timers.stop(timer)

  function startLoading() {
    endLoading()
    loadingSeatProgress.value = 0
    countOn()
  }

  return { loadingSeatProgress, startLoading, endLoading }
}
