import { computed, reactive, shallowReactive } from 'vue'
import { beforeReplies } from '@/kit/http'
import { onShow, pages, usePage } from '@/kit/page'
import { Confirm } from '@/common/feedback'
import { refusalText } from '@/common/refusals'
import { ask, type Endpoint, type Envelope, GetResultState } from '@/common/request'
import type { Answer } from '@/mixins/common/answer'
import type { Booking } from './booking'

export interface Verification<Params extends object, Answer extends Envelope> {
  endpoint: Endpoint<Params, Answer>
  params: Params
  onSuccess(reply: Answer): void
  /** True when it has dealt with the refusal itself. */
  onRefused?(reply: Answer): boolean
  /** Asks again, about the form as it is then. */
  retry(): unknown
}

/** The questions that a form has put to the service. An order waits for all of them; of each kind only the newest counts. */
export function checksMixin(booking: Pick<Booking, 'isOpen' | 'backDetail' | 'isTravelBussiness'>) {
  /** Those under way, and what ends the wait for each: nobody waits for what has been asked anew. */
  const newest = shallowReactive(new Map<string, () => void>())
  /** How to repeat those whose newest request has failed. */
  const failed = shallowReactive(new Map<string, () => unknown>())
  /** How to repeat those that got no reply, but without which an order can go. */
  const missed = new Map<string, () => unknown>()
  const page = usePage()
  const held: (() => void)[] = []
  let isAsking = false
  /** Answers that an order can't go without. */
  const needed: Answer<unknown>[] = []

  /** Only its pickers lie on the form. */
  const isItsTurn = () => pages.slice(pages.indexOf(page) + 1).every(({ settings }) => settings.isPicker)

  /** Under another trip, what a reply makes the form write or say would concern that one: it waits until the user comes back. */
  async function takeTurn<Answer>(reply: Answer) {
    if (booking.isOpen() && !isItsTurn()) await new Promise<void>(resolve => held.push(resolve))
    return reply
  }

  onShow(() => {
    if (!held.length) return
    for (const run of beforeReplies) run()
    for (const goOn of held.splice(0)) goOn()
  })

  /** Whatever is still to come of this kind no longer concerns the form. */
  function dropCheck(kind: string) {
    newest.get(kind)?.()
    newest.delete(kind)
    failed.delete(kind)
    missed.delete(kind)
  }

  /** Any reply; `null` when none came; `undefined` when a newer request has taken over or the form has been left. */
  async function check<Params extends object, Answer extends Envelope>(
    kind: string,
    endpoint: Endpoint<Params, Answer>,
    params: Params,
  ): Promise<Answer | null | undefined> {
    dropCheck(kind)
    let drop = () => {}
    const isDropped = new Promise<undefined>(resolve => (drop = () => resolve(undefined)))
    newest.set(kind, drop)
    // Another page may lie on the form, for a trip with another purpose.
    const asked = ask(endpoint, { IsTravelBussiness: booking.isTravelBussiness, ...params }).then(takeTurn)
    const reply = await Promise.race([asked, isDropped])
    if (newest.get(kind) !== drop) return
    newest.delete(kind)
    return booking.isOpen() ? reply ?? null : undefined
  }

  /** A check without whose success no order goes out. When it fails, the user repeats it or leaves the form. */
  async function verify<Params extends object, Answer extends Envelope>(kind: string, verification: Verification<Params, Answer>) {
    const { endpoint, params, onSuccess, onRefused, retry } = verification
    const reply = await check(kind, endpoint, params)
    if (reply === undefined) return
    if (reply && GetResultState(reply)) return onSuccess(reply)

    failed.set(kind, retry)
    if (reply && onRefused?.(reply)) return
    void offerRetry(refusalText(reply))
  }

  /** A bad network fails several requests at once: one answer goes for them all. */
  async function offerRetry(message: string) {
    if (isAsking) return
    isAsking = true
    const { confirm, cancel } = await Confirm('提示', message, '重新验证', '返回', true)
    isAsking = false
    if (cancel) booking.backDetail()
    else if (confirm && booking.isOpen()) [failed, missed].forEach(repeat)
  }

  function repeat(requests: typeof failed) {
    const retries = [...requests.values()]
    requests.clear()
    for (const retry of retries) retry()
  }

  return reactive({
    needed,
    validataCount: computed(() => newest.size),
    takeTurn,
    check,
    dropCheck,
    verify,
    /** For one that `check` has asked: no order goes out before `retry` has mended it. */
    noteFailed: (kind: string, retry: () => unknown) => void failed.set(kind, retry),
    /** For a request that got no reply: it goes out again when the user repeats a failed check. */
    noteMissed: (kind: string, retry: () => unknown) => void missed.set(kind, retry),
    retryFailedChecks: () => repeat(failed),
    hasFailedCheck: (kind?: string) => kind ? failed.has(kind) : failed.size > 0,
  })
}
export type Checks = ReturnType<typeof checksMixin>
