import type { Matter, OpenPage } from '../pageLife'
import { ownerOf, users } from './owner'

/** What a page would lose with the app, which phones end in the background without a word. */
export interface PageState {
  drafts: Record<string, unknown>
  owner?: string
  matter?: Matter
  /** It worked for somebody who was not signed in. */
  isLent?: boolean
}

/** By the page's id. The tab's storage holds the same, where there is one and it has room. */
const states = new Map<string, string>()
const prefix = 'page '
export const isOfPages = (key: string) => key.startsWith(prefix) || key === 'journey'

export function inTab<Value>(use: (storage: Storage) => Value): Value | undefined {
  try {
    return use(sessionStorage)
  }
  catch {
    // The browser gives no storage, or none that has room.
    return undefined
  }
}

export function keptState(id: string): PageState | undefined {
  const text = states.get(id) ?? inTab(storage => storage.getItem(prefix + id))
  return text ? JSON.parse(text) : undefined
}

export function stateOf(page: OpenPage): PageState {
  const now = Object.entries(page.readers).map(([name, read]) => [name, read()]).filter(([, draft]) => draft !== undefined)
  return {
    drafts: { ...page.drafts, ...Object.fromEntries(now) },
    owner: ownerOf(page),
    matter: page.matter,
    isLent: users.isLent(page) || undefined,
  }
}

/** Soon after each change, and before a page is covered or closed. */
export function keepPage(page: OpenPage) {
  try {
    write(page.id, stateOf(page))
  }
  catch (error) {
    // A page that can't be read must not bar the way to another.
    console.error(error)
  }
}

function write(id: string, state: PageState) {
  const text = JSON.stringify(state)
  if (states.get(id) === text) return
  states.set(id, text)
  // An older state must not come back in its stead.
  inTab(storage => storage.removeItem(prefix + id))
  inTab(storage => storage.setItem(prefix + id, text))
}

export function forgetDraft(id: string, name: string) {
  const state = keptState(id)
  if (!state || !(name in state.drafts)) return
  delete state.drafts[name]
  write(id, state)
}

export function forgetPages(isMeant: (id: string) => boolean) {
  const stored = inTab(storage => Object.keys(storage).filter(key => key.startsWith(prefix)).map(key => key.slice(prefix.length)))
  for (const id of new Set([...states.keys(), ...stored ?? []])) {
    if (!isMeant(id)) continue
    states.delete(id)
    inTab(storage => storage.removeItem(prefix + id))
  }
}
