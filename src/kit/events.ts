import { onScopeDispose } from 'vue'

/**
 * The page events, and what each carries; `void` is nothing. A subject declares its own beside the code that tells them:
 * `declare module '@/kit/events' { interface PageEvents { … } }`
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PageEvents {}
export type EventName = keyof PageEvents
export type Told<Name extends EventName> = [PageEvents[Name]] extends [void] ? [] : [value: PageEvents[Name]]

type Listener = (value: never) => void

const listeners = new Map<string, Set<Listener>>()

/** Hears a page event until the page (or the scope) that listens is gone, or until the returned function is called. */
export function onEvent<Name extends EventName>(name: Name, listener: (value: PageEvents[Name]) => void): () => void {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener))
  const stop = () => void all.delete(listener)
  onScopeDispose(stop, true)
  return stop
}

/** Tells every page that listens; those lower in the stack hear it too. */
export function emitEvent<Name extends EventName>(name: Name, ...[value]: Told<Name>) {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(value as never)
}
