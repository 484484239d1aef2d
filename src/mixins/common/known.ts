import { reactive, ref, shallowRef } from 'vue'
import { followChanges } from '@/common/orderNews'
import { failureText } from '@/common/refusals'

/** What a page shows beside its main content: known, not yet known, or not loaded. */
export interface Known<Value> {
  readonly value?: Value
  /** Why it did not load the last time. What was read before it stands. */
  readonly failure?: string
  /** Never rejects. */
  load(): unknown
}

/**
 * A sum, a count or a short list that the service is asked for, to be drawn by `Figure` or `LoadFailed`. Only the newest
 * answer counts. A failed refresh takes nothing away from the user: whoever decides by the value looks at `failure` first. `ask`
 * rejects when it is refused. What the user has changed since is asked for again when the page shows. `told` is what the opener knows.
 */
export function knownMixin<Value>(ask: () => Promise<Value>, told?: Value) {
  const value = shallowRef(told)
  const failure = ref<string>()
  let latest = 0
  const follow = followChanges(load, !!told)

  async function load() {
    const run = ++latest
    try {
      const answer = await follow(ask)
      if (run === latest) [value.value, failure.value] = [answer, undefined]
      return true
    }
    catch (error) {
      if (run === latest) failure.value = failureText(error)
      return false
    }
  }

  /** For another member: not known again, also when an answer is under way. */
  function forget() {
    latest++
    follow.forget()
    value.value = failure.value = undefined
  }

  return reactive({ value, failure, load, forget })
}
