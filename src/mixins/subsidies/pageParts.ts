import { reactive, type Ref, ref } from 'vue'
import { pageTimers } from '@/kit/timers'
import { failureText } from '@/common/refusals'

/** Content for which a placeholder stands while it loads. A failure keeps what was there, and only sets `failure`. */
export function placeholderMixin<Content>(ask: () => Promise<Content>) {
  const content = ref() as Ref<Content | undefined>
  const loading = reactive({ isBusy: false, failure: undefined as string | undefined, load })
  let latest = 0

  async function load() {
    const run = ++latest
    Object.assign(loading, { isBusy: true, failure: undefined })
    const outcome = await ask().then(value => ({ value }), error => ({ failure: failureText(error) }))
    if (run !== latest) return
    if ('value' in outcome) content.value = outcome.value
    Object.assign(loading, { isBusy: false, failure: 'failure' in outcome ? outcome.failure : undefined })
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
