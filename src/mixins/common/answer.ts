import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { failureText } from '@/common/refusals'
import { passes } from '@/mixins/orderForm/passes'
import type { Known } from './known'

interface Options {
  /** The row that draws it, with its failure: `demand` leads the user there. */
  row?: string
  /** While this holds, nobody goes on after a refusal either. */
  neededIf?: () => boolean
  /** It is asked for by `load` and `demand` alone, not with each new question. */
  isOnDemand?: boolean
}

/** What the service has said to a question: `failure` holds what `$request` rejects with. */
interface Outcome<Value> {
  question: string
  value?: Value
  failure?: { reason: unknown }
}

/** What a page asks the service for. It counts only while the page still asks the same, and nothing has outdated it. */
export interface Answer<Value> extends Known<Value> {
  readonly value?: Value
  /** The last one to the present question, outdated or not: to be drawn, never to be sent or decided by. */
  readonly last?: Value
  /** Why there is none, once it was asked for. */
  readonly failure?: string
  /** The service has said no, which is an answer; a lost reply is none. */
  readonly isRefused: boolean
  readonly isUnderWay: boolean
  /** Asks anew. Never rejects; true when there is an answer to what is asked by then. */
  load(): Promise<boolean>
  /** A command or a deadline may have changed it. */
  outdate(): void
  /** When it is known, or why not. */
  settled(): Promise<void>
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
  { row, neededIf = () => false, isOnDemand = false }: Options = {},
): Answer<Value> {
  const text = computed(() => JSON.stringify(question()) as string | undefined)
  const held = shallowRef<Outcome<Value>>()
  const isOutdated = ref(false)
  const running = shallowRef<{ question?: string, end: Promise<void> }>()

  const known = computed(() => held.value?.question === text.value ? held.value : undefined)
  const now = computed(() => isOutdated.value ? undefined : known.value)
  const underWay = computed(() => running.value?.question === text.value ? running.value : undefined)
  const hasAnswer = () => !!now.value && !now.value.failure

  function start() {
    const asked = { question: text.value!, end: Promise.resolve() }
    const end = (outcome: Omit<Outcome<Value>, 'question'>) => {
      if (running.value !== asked) return
      running.value = undefined
      // He has gone back to the question before it, whose answer still stands.
      if (known.value && text.value !== asked.question) return
      held.value = { question: asked.question, ...outcome }
      isOutdated.value = false
    }
    running.value = asked
    return asked.end = ask(question()!).then(value => end({ value }), reason => end({ value: known.value?.value, failure: { reason } }))
  }

  /** The question may change while it is being answered. */
  async function settled() {
    while (text.value !== undefined && !now.value) await (underWay.value?.end ?? start())
  }

  async function load() {
    if (text.value !== undefined) await start()
    await settled()
    return hasAnswer()
  }

  async function demand() {
    const mayGoOn = () => text.value === undefined || hasAnswer() || (!!now.value?.failure?.reason && !neededIf())
    await settled()
    if (!mayGoOn()) await load()
    return mayGoOn() || passes(false, failureText(now.value!.failure!.reason), ...row ? [row] : [])
  }

  if (!isOnDemand) watch(text, () => text.value === undefined || known.value || underWay.value || void start(), { immediate: true })

  const answer = reactive({
    value: computed(() => hasAnswer() ? now.value!.value : undefined),
    last: computed(() => known.value?.value),
    failure: computed(() => now.value?.failure && failureText(now.value.failure.reason)),
    isRefused: computed(() => !!now.value?.failure?.reason),
    isUnderWay: computed(() => !!underWay.value),
    load,
    outdate() {
      isOutdated.value = true
      // Its reply may still tell how things stood before.
      running.value = undefined
    },
    settled,
    demand,
  })
  return answer as Answer<Value>
}

/** One after the other: false once the user was told why one is missing. */
export async function demandAll(answers: Answer<unknown>[]) {
  for (const answer of answers) if (!await answer.demand()) return false
  return true
}
