import { reactive, type Ref, ref } from 'vue'
import { pageTimers } from '@/kit/timers'

/** Content for which a placeholder stands while it loads. A failure keeps what was there, and only sets `hasFailed`. */
export function placeholderMixin<Content>(ask: () => Promise<Content>) {
  const content = ref() as Ref<Content | undefined>
  const loading = reactive({ isBusy: false, hasFailed: false, load })
  let latest = 0

  async function load() {
    const run = ++latest
    Object.assign(loading, { isBusy: true, hasFailed: false })
    const arrived = await ask().then(value => ({ value }), () => undefined)
    if (run !== latest) return
    if (arrived) content.value = arrived.value
    Object.assign(loading, { isBusy: false, hasFailed: !arrived })
  }

  return { content, loading }
}
export type PlaceholderLoading = ReturnType<typeof placeholderMixin>['loading']

/** Of several quick taps only the last one acts. */
export function lastTapMixin() {
  const timers = pageTimers()
  let pending: ReturnType<typeof timers.after> | undefined
  return (action: () => void) => {
    timers.stop(pending)
    pending = timers.after(200, action)
  }
}
