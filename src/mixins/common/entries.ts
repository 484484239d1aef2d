import { watch } from 'vue'
import { draft, restoresUntil } from '@/kit/draft'
import { inTab } from '@/kit/frame/keptPages'
import { ownerOf } from '@/kit/frame/owner'
import { addressOf, awaitedUser, currentPage, onHide, onShow, onUnload, type OpenPage, usePage } from '@/kit/page'
import { onSignOut } from '@/common/members/onSignOut'

type Entered = Record<string, unknown>

const unsentItem = 'unsent'
/** What was left unsent on the forms that want it back, by account and address. This tab keeps it until the member signs out himself. */
const unsent = new Map<string, Entered>(JSON.parse(inTab(storage => storage.getItem(unsentItem)) ?? '[]'))
onSignOut(() => awaitedUser() || unsent.clear())

function keepUnsent(address: string, left?: Entered) {
  if (left) unsent.set(address, left)
  else if (!unsent.delete(address)) return
  inTab(storage => storage.setItem(unsentItem, JSON.stringify([...unsent])))
}

function newEntries(page: OpenPage, outlivesLeaving: boolean) {
  const fields = new Map<string, { read(): unknown, write(kept: unknown): unknown }>()
  const waiting = new Set<() => unknown>()
  let isKeeping = false
  let isSent = false
  /** Until the form has it back. After a reload nothing is left of what was sent, but a picker's choice still waits for the form. */
  let kept: Entered | undefined
  const readAll = () => Object.fromEntries([...fields].map(([name, { read }]) => [name, read()]))
  kept = draft<Entered>('entries', () => kept ?? (isKeeping ? readAll() : isSent ? {} : undefined))()
  const isReloaded = !!kept
  // An account's departments and approvers mean nothing in the member's other enterprises.
  const address = `${ownerOf(page)} ${addressOf(page)}`
  kept ??= unsent.get(address)
  keepUnsent(address)
  const isResumed = Object.keys(kept ?? {}).length > 0
  /** As the form was when it had loaded. */
  let untouched: string | undefined
  if (outlivesLeaving) {
    const leave = () => {
      const left = JSON.stringify(kept ?? (isKeeping ? readAll() : undefined))
      keepUnsent(address, left && left !== untouched ? JSON.parse(left) : undefined)
    }
    onUnload(leave)
    // The app itself may be ended there, or started anew for another account.
    onHide(() => currentPage() === page && leave())
  }
  if (kept) restoresUntil(new Promise(resolve => waiting.add(() => resolve(undefined))))

  const keepAs = <Value>(name: string, read: () => Value, write: (kept: Value) => unknown) => void fields.set(name, { read, write })

  /** Not before the entries are back, which would undo its work. */
  const whenBack = (run: () => unknown) => kept ? waiting.add(run) : run()
  const onReturn = (run: () => unknown) => onShow(() => whenBack(run))

  /** When the form has loaded: gives it back what it held, and keeps that from now on. */
  async function resume() {
    const entered = Object.entries(kept ?? {})
    if (kept) await Promise.all(entered.map(([name, value]) => fields.get(name)?.write(value)))
    if (!entered.length) untouched = JSON.stringify(readAll())
    kept = undefined
    isKeeping = true
    const runs = [...waiting]
    waiting.clear()
    for (const run of runs) void run()
  }

  return {
    isResumed,
    isReloaded,
    read: readAll,
    keepAs,
    keep<State extends object>(state: State, ...names: (keyof State & string)[]) {
      for (const name of names) keepAs(name, () => state[name], value => (state[name] = value))
    },
    onReturn,
    resume,
    /** For entries in a popup, which opens only once it has been drawn. */
    resumeWhen: (isLoaded: () => unknown) => void watch(() => !!isLoaded(), resume, { flush: 'post', once: true }),
    /** They have been sent, maybe after the user has left. */
    forget() {
      isKeeping = false
      isSent = true
      keepUnsent(address)
    },
  }
}

const ofPages = new WeakMap<OpenPage, ReturnType<typeof newEntries>>()

/**
 * What the user has entered on this page, over a reload. Each part of a form names its own fields. With `outlivesLeaving`, which the
 * page itself has to ask for first, they are also there when the form is opened again, until it is sent.
 */
export function useEntries({ outlivesLeaving = false } = {}) {
  const page = usePage()
  if (!ofPages.has(page)) ofPages.set(page, newEntries(page, outlivesLeaving))
  return ofPages.get(page)!
}
