import { draft } from '@/kit/draft'
import { onShow, type OpenPage, usePage } from '@/kit/page'

type Entered = Record<string, unknown>

function newEntries() {
  const fields = new Map<string, { read(): unknown, write(kept: unknown): unknown }>()
  const waiting = new Set<() => unknown>()
  let isKeeping = false
  /** Until the form has it back. */
  let kept: Entered | undefined
  const readAll = () => Object.fromEntries([...fields].map(([name, { read }]) => [name, read()]))
  kept = draft<Entered>('entries', () => kept ?? (isKeeping ? readAll() : undefined))()
  const isResumed = !!kept

  const keepAs = <Value>(name: string, read: () => Value, write: (kept: Value) => unknown) => void fields.set(name, { read, write })

  /** `onShow`, but not before the entries are back, which would undo its work. */
  const onReturn = (run: () => unknown) => onShow(() => kept ? waiting.add(run) : run())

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
    /** When the form has loaded: gives it back what it held, and keeps that from now on. */
    async resume() {
      if (kept) await Promise.all(Object.entries(kept).map(([name, value]) => fields.get(name)?.write(value)))
      kept = undefined
      isKeeping = true
      const runs = [...waiting]
      waiting.clear()
      for (const run of runs) void run()
    },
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
