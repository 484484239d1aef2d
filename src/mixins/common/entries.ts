import { watch } from 'vue'
import { draft } from '@/kit/draft'
import { emitEvent, onEvent } from '@/kit/events'
import { onShow, type OpenPage, usePage } from '@/kit/page'
import { handOver } from '@/common/handOver'

type Entered = Record<string, unknown>

const unheard = handOver<{ event: string, choice: unknown }>()

/** A picker's event. After a reload its form is not loaded yet, and hears it when it is. */
export function emitChoice<Choice>(event: string, choice: Choice) {
  unheard.put({ event, choice })
  emitEvent<unknown>(event, choice)
}

function newEntries() {
  const fields = new Map<string, { read(): unknown, write(kept: unknown): unknown }>()
  const waiting = new Set<() => unknown>()
  let isKeeping = false
  /** Until the form has it back. */
  let kept: Entered | undefined
  const readAll = () => Object.fromEntries([...fields].map(([name, { read }]) => [name, read()]))
  kept = draft<Entered>('entries', () => kept ?? (isKeeping ? readAll() : undefined))()
  const isResumed = !!kept
  const missed = unheard.take()

  const keepAs = <Value>(name: string, read: () => Value, write: (kept: Value) => unknown) => void fields.set(name, { read, write })

  /** Not before the entries are back, which would undo its work. */
  const whenBack = (run: () => unknown) => kept ? waiting.add(run) : run()
  const onReturn = (run: () => unknown) => onShow(() => whenBack(run))

  /** When the form has loaded: gives it back what it held, and keeps that from now on. */
  async function resume() {
    if (kept) await Promise.all(Object.entries(kept).map(([name, value]) => fields.get(name)?.write(value)))
    kept = undefined
    isKeeping = true
    const runs = [...waiting]
    waiting.clear()
    for (const run of runs) void run()
  }

  return {
    isResumed,
    keepAs,
    keep<State extends object>(state: State, ...names: (keyof State & string)[]) {
      for (const name of names) keepAs(name, () => state[name], value => (state[name] = value))
    },
    onReturn,
    /** Takes what a picker hands over. What lies there when the form opens was chosen for an earlier one. */
    onChoice<Choice>(take: () => Choice | undefined, use: (choice: Choice) => unknown) {
      if (!isResumed) take()
      onReturn(() => {
        const choice = take()
        return choice && use(choice)
      })
    },
    /** Hears `emitChoice`. */
    onChoiceEvent<Choice>(event: string, use: (choice: Choice) => unknown) {
      if (isResumed && missed?.event === event) whenBack(() => use(missed.choice as Choice))
      onEvent<Choice>(event, (choice) => {
        unheard.take()
        whenBack(() => use(choice))
      })
    },
    resume,
    /** For entries in a popup, which opens only once it has been drawn. */
    resumeWhen: (isLoaded: () => unknown) => void watch(() => !!isLoaded(), resume, { flush: 'post', once: true }),
    forget: () => void (isKeeping = false),
  }
}

const ofPages = new WeakMap<OpenPage, ReturnType<typeof newEntries>>()

/** What the user has entered on this page, over a reload. Each part of a form names its own fields. */
export function useEntries() {
  const page = usePage()
  if (!ofPages.has(page)) ofPages.set(page, newEntries())
  return ofPages.get(page)!
}
