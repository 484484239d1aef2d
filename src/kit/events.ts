import { onScopeDispose } from 'vue'

type Listener = (value: never) => void

const listeners = new Map<string, Set<Listener>>()

/** Hears a page event until the page (or the scope) that listens is gone, or until the returned function is called. */
export function onEvent<Value = void>(name: string, listener: (value: Value) => void): () => void {
  const all = listeners.get(name) ?? new Set()
  listeners.set(name, all.add(listener))
  const stop = () => void all.delete(listener)
  onScopeDispose(stop, true)
  return stop
}

/** Tells every page that listens; those lower in the stack hear it too. */
export function emitEvent<Value>(name: string, ...[value]: [Value] extends [void] ? [] : [value: Value]) {
  for (const listener of [...(listeners.get(name) ?? [])]) listener(value as never)
}
