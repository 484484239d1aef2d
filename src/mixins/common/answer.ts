import { computed, reactive, toRefs, watch } from 'vue'
import { type StandingAnswer, standingAnswer } from '@/kit/answer'
import { currentPage, navigateBack, usePage } from '@/kit/page'
import { inform } from '@/common/feedback'
import { failureText } from '@/common/refusals'
import { passes } from '@/mixins/orderForm/passes'
import type { Known } from './known'

interface Options<Value> {
  /** The row that draws it, with its failure: `demand` leads the user there. */
  row?: string
  /** While this holds, nobody goes on after a refusal either. */
  neededIf?: () => boolean
  /** It is asked for by `load` and `demand` alone, not with each new question. */
  isOnDemand?: boolean
  /** Hears each answer that counts: what it changes on the page belongs there, and not into `ask`, which may be answered too late. */
  onAnswer?(value: Value): void
}

/** What a page asks the service for. */
export interface Answer<Value> extends Known<Value>, Omit<StandingAnswer<Value>, 'refusal' | 'isAsked' | 'isKnown'> {
  readonly value?: Value
  /** Why there is none, once it was asked for. */
  readonly failure?: string
  /** The service has said no, which is an answer; a lost reply is none. */
  readonly isRefused: boolean
  load(): Promise<boolean>
  /** For whoever needs it: waits for it, and asks again where it is missing, outdated or lost. False once the user was told why. */
  demand(): Promise<boolean>
}

/**
 * `question` gives the parameters, or nothing while there is nothing to ask; `ask` rejects as `$request` does. Whoever sends or decides
 * something reads `value` after `demand`: nobody has to clear, repeat or await anything when the user changes what it depends on.
 */
export function answerMixin<Question, Value>(
  question: () => Question | undefined,
  ask: (question: Question) => Promise<Value>,
  { row, neededIf = () => false, isOnDemand = false, onAnswer }: Options<Value> = {},
): Answer<Value> {
  const answer = standingAnswer(question, ask, isOnDemand, onAnswer)

  async function demand() {
    const mayGoOn = () => !answer.isAsked || answer.isKnown || (!!answer.refusal?.reason && !neededIf())
    await answer.settled()
    if (!mayGoOn()) await answer.load()
    return mayGoOn() || passes(false, failureText(answer.refusal!.reason), ...row ? [row] : [])
  }

  const { value, last, isUnderWay } = toRefs(answer)
  const { load, renew, outdate, settled } = answer
  const failure = computed(() => answer.refusal && failureText(answer.refusal.reason))
  const isRefused = computed(() => !!answer.refusal?.reason)
  return reactive({ value, last, isUnderWay, failure, isRefused, load, renew, outdate, settled, demand }) as Answer<Value>
}

/** For a page that is about this answer: whoever has read why there is none goes back. */
export function leaveIfRefused(answer: Answer<unknown>, button?: string) {
  const page = usePage()
  watch(() => answer.isRefused, async (isRefused) => {
    if (!isRefused || currentPage() !== page) return
    await inform(answer.failure!, button)
    if (currentPage() === page) navigateBack()
  }, { flush: 'sync' })
}

/** One after the other: false once the user was told why one is missing. */
export async function demandAll(answers: Answer<unknown>[]) {
  for (const answer of answers) if (!await answer.demand()) return false
  return true
}
