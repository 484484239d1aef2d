import { onScopeDispose } from 'vue'
import { pageTimers } from '@/kit/timers'

const pollMs = 3500

/** Polls an order. `take` says whether a reply held the order; none is taken after a newer one that did, or after `stop`. */
export function orderPoll<Reply>(read: () => Promise<Reply>, take: (reply: Reply) => boolean) {
  const timers = pageTimers()
  let sent = 0
  /** Replies up to this one no longer count. */
  let outdated = 0
  let next: ReturnType<typeof timers.after> | undefined

  function stop() {
    outdated = sent
    timers.stop(next)
  }
  onScopeDispose(stop)

  async function poll() {
    next = timers.after(pollMs, poll)
    const run = ++sent
    const reply = await read()
    if (run > outdated && take(reply)) outdated = Math.max(outdated, run)
  }

  function start() {
    stop()
    return poll()
  }

  return { start, stop }
}
