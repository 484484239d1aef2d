import { computed, reactive, ref, shallowRef } from 'vue'
import { draft } from '@/kit/draft'
import { onEvent } from '@/kit/events'
import { currentPage, pages, usePage } from '@/kit/page'
import { pageTimers } from '@/kit/timers'
import { stamp } from '@/common/clock'
import { Confirm, Toast } from '@/common/feedback'
import { isUnknownUser } from '@/common/members/lender'
import { tellRefusal } from '@/common/refusals'
import { type Answer, answerMixin } from './answer'
import { changeMixin } from './changes'

const unread = '最新状态没有加载出来'
export const submittedButUnread = `已提交，${unread}`
/** ms after which a reply may no longer hold. */
export const freshFor = 15_000

const stateFields = ['ButtonList', 'StatusStr', 'IsShowApprovalList', 'TripBtns', 'OrderStatusDesc', 'TipsInfo']

/** An order as it may still be drawn: without what it says of its state, and what could be done with it. */
export const withoutState = <Order>(order: Order): Order =>
  JSON.parse(JSON.stringify(order, (field, value) => stateFields.includes(field) ? undefined : value))

/** The order or bill that a page is about. */
export interface CurrentRecord<Value> {
  readonly number: string
  /** The reply for this number, unless a command or a deadline has passed since: for status, buttons, questions and hand-overs. */
  readonly value?: Value
  /** The last reply for this number, to be drawn. */
  readonly last?: Value
  /** Why the last look brought none. */
  readonly failure?: string
  /** Stands in place of the state when that could not be read again; "重新加载" belongs to it. */
  readonly notice?: string
  /** For a page that shows again: whether it has to look. */
  isWanted(): boolean
  /** Looks whether anything has changed. If that fails, what nothing has outdated stays. Gives whether there is a record. */
  refresh(): Promise<boolean>
  /** A command or a deadline may have changed it. */
  outdate(): void
  /** Both: nothing from before counts. */
  readAgain(): Promise<boolean>
  /** Turns to another one once that has come, and else stays. */
  turnTo(number: string): Promise<boolean>
  /** Sends a change, and reads it again. Rejects with a refusal. */
  act: ReturnType<typeof changeMixin>
  /** Asks the user. Where it has changed under the question, or may have since it was read, `isOffered` is looked up in a new reply. */
  confirm(isOffered: () => boolean, ...question: Parameters<typeof Confirm>): Promise<boolean>
}

/** `read` rejects as `$request` does. */
export function currentRecordMixin<Value>(first: string, read: (number: string) => Promise<Value>) {
  const page = usePage()
  /** Since the last reply the user has sent something. */
  const isSubmitted = ref(false)
  let readAt = 0

  function recordOf(number: string) {
    const answer: Answer<Value> = answerMixin(() => number || undefined, async () => {
      try {
        const value = await read(number)
        readAt = stamp()
        return value
      }
      catch (error) {
        const stands = answer.value
        // An outdated one has its notice.
        if ((stands || !answer.last) && pages.includes(page)) tellRefusal(error)
        if (stands) return stands
        throw error
      }
    }, { isOnDemand: true })
    return { number, answer }
  }

  const takeNumber = draft('number', (): string | undefined => shown.value.number === first ? undefined : shown.value.number)
  const shown = shallowRef(recordOf(takeNumber() ?? first))
  const answer = () => shown.value.answer

  let looks = 0
  async function refresh() {
    if (!pages.includes(page)) return false
    looks++
    await (answer().isUnderWay ? answer().settled() : answer().load())
    if (answer().value) isSubmitted.value = false
    return !!answer().value
  }

  function readAgain() {
    answer().outdate()
    return refresh()
  }

  async function turnTo(number: string) {
    const next = recordOf(number)
    const isThere = await next.answer.load()
    if (isThere) shown.value = next
    return isThere
  }

  const timers = pageTimers()
  // Its own commands, and those of the pages above it, also when their replies come late. Whoever sends one here reads again by himself.
  onEvent('refreshTripList', () => {
    if (!answer().last && !answer().isUnderWay) return
    isSubmitted.value = true
    answer().outdate()
    const before = looks
    timers.after(0, () => looks === before && currentPage() === page && void refresh())
  })

  async function confirm(isOffered: () => boolean, ...question: Parameters<typeof Confirm>) {
    const before = answer().value
    if (!(await Confirm(...question)).confirm) return false
    if (before && before === answer().value && stamp() - readAt < freshFor) return true
    await readAgain()
    if (!isOffered()) Toast(answer().value ? '状态已更新，请重新操作' : unread)
    return isOffered()
  }

  return reactive({
    number: computed(() => shown.value.number),
    value: computed(() => answer().value),
    last: computed(() => answer().last),
    failure: computed(() => answer().failure),
    notice: computed(() => answer().last && answer().failure ? (isSubmitted.value ? submittedButUnread : unread) : undefined),
    // Whoever comes back from the login page without having signed in would be sent there again.
    isWanted: () => !answer().value && !answer().isUnderWay && !(answer().failure && isUnknownUser()),
    refresh,
    outdate: () => answer().outdate(),
    readAgain,
    turnTo,
    act: changeMixin(readAgain),
    confirm,
  }) as CurrentRecord<Value>
}
