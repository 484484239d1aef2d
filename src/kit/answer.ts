import { computed, reactive, ref, shallowRef, watch } from 'vue'

/** What was said to a question: `failure` holds why nothing was. */
interface Outcome<Value> {
  question: string
  value?: Value
  failure?: { reason: unknown }
}

/** What a page asks for. It counts only while the page still asks the same, and nothing has outdated it. */
export interface StandingAnswer<Value> {
  readonly value?: Value
  /** The last one to the present question, outdated or not: to be drawn, never to be sent or decided by. */
  readonly last?: Value
  /** Why there is none, once it was asked for. */
  readonly refusal?: { reason: unknown }
  readonly isAsked: boolean
  readonly isKnown: boolean
  readonly isUnderWay: boolean
  /** Asks anew. Never rejects; true when there is an answer to what is asked by then. */
  load(): Promise<boolean>
  /** The same, and until then there is none. */
  renew(): Promise<boolean>
  /** A command or a deadline may have changed it. */
  outdate(): void
  /** When it is known, or why not. */
  settled(): Promise<void>
}

/**
 * `question` gives the parameters, or nothing while there is nothing to ask. Each new one is asked by itself, unless `isOnDemand`.
 * `onAnswer` hears each answer that counts.
 */
export function standingAnswer<Question, Value>(
  question: () => Question | undefined,
  ask: (question: Question) => Promise<Value>,
  isOnDemand = false,
  onAnswer: (value: Value) => void = () => {},
): StandingAnswer<Value> {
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
      if (known.value && !outcome.failure) onAnswer(outcome.value!)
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

  function outdate() {
    isOutdated.value = true
    // Its reply may still tell how things stood before.
    running.value = undefined
  }

  if (!isOnDemand) watch(text, () => text.value === undefined || known.value || underWay.value || void start(), { immediate: true })

  const answer = reactive({
    value: computed(() => hasAnswer() ? now.value!.value : undefined),
    last: computed(() => known.value?.value),
    refusal: computed(() => now.value?.failure),
    isAsked: computed(() => text.value !== undefined),
    isKnown: computed(hasAnswer),
    isUnderWay: computed(() => !!underWay.value),
    load,
    renew() {
      outdate()
      return load()
    },
    outdate,
    settled,
  })
  return answer as StandingAnswer<Value>
}
