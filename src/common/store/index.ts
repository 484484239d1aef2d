import { createPinia, type PiniaPluginContext, type StoreGeneric } from 'pinia'
import { storage } from '@/kit/phone/storage'
import { deepMerge } from '../utils/deepMerge'
import { pick } from '../utils/pick'

/** These stores outlive the app, together under the key "vuex"; the web-view pages read `common` there. */
const persistedStores = ['common', 'indexCar', 'indexHotel', 'config']

/** Fields about open popups and running requests, which are not restored after a restart. */
const momentary = ['NvPopupShowNum', 'mapEnlarge', 'requestLoading']

function readSaved(): Record<string, object> {
  try {
    const saved = JSON.parse(storage.get('vuex') ?? '{}', (key, value) => momentary.includes(key) ? undefined : value)
    return saved && typeof saved === 'object' ? pick(saved, persistedStores) : {}
  }
  catch {
    return {}
  }
}

/** What a store finds when it is first used. */
let saved: Record<string, object> = {}
/** The stores that have been used in this run. */
let openStores: StoreGeneric[] = []

let ofTab: Record<string, string[]> = {}
/** These belong to a trip, and other tabs have their own. */
export const keepOutOfStorage = (fields: typeof ofTab) => void (ofTab = fields)

const shared = (state: object, fields: string[] = []) =>
  Object.fromEntries(Object.entries(state).filter(([field]) => !fields.includes(field)))
const save = () => storage.set('vuex', JSON.stringify(Object.fromEntries(
  Object.entries(saved).filter(([id]) => persistedStores.includes(id)).map(([id, state]) => [id, shared(state, ofTab[id])]),
)))

/** The central store. Every change is saved at once. */
export function createStore() {
  saved = readSaved()
  openStores = []
  return createPinia().use(({ store }: PiniaPluginContext) => {
    openStores.push(store)
    if (saved[store.$id]) store.$state = deepMerge(store.$state, saved[store.$id]!)
    if (!persistedStores.includes(store.$id)) return
    store.$subscribe(() => {
      saved[store.$id] = store.$state
      save()
    }, { detached: true, flush: 'sync' })
  })
}

type StoreFields = Record<string, string[]>

export const isListed = (fields: StoreFields) => (id: string, field: string) => !!fields[id]?.includes(field)

/** Resets every store, including those saved only by an earlier run, except the fields to keep. */
export function resetStores(isKept: (id: string, field: string) => boolean) {
  const kept = (id: string, state: object) => Object.fromEntries(Object.entries(state).filter(([field]) => isKept(id, field)))
  saved = Object.fromEntries(Object.entries(saved).map(([id, state]) => [id, kept(id, state)]))
  for (const store of openStores) {
    const fields = kept(store.$id, store.$state)
    store.$reset()
    Object.assign(store.$state, fields)
  }
  save()
}

/** Copies of these fields, by store. */
export function readStores(fields: Record<string, string[]>): Record<string, object> {
  const states = { ...saved, ...Object.fromEntries(openStores.map(({ $id, $state }) => [$id, $state])) }
  const kept = Object.entries(fields).map(([id, names]) => [id, pick((states[id] ?? {}) as Record<string, unknown>, names)])
  return JSON.parse(JSON.stringify(Object.fromEntries(kept)))
}

/** A store that has not been used yet finds them when it is. */
export function writeStores(kept: Record<string, object>) {
  for (const [id, fields] of Object.entries<object>(JSON.parse(JSON.stringify(kept)))) {
    const { $state = { ...saved[id] } } = openStores.find(({ $id }) => $id === id) ?? {}
    saved[id] = Object.assign($state, fields)
  }
  save()
}
