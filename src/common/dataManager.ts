import { isOfPages } from '@/kit/frame/keptPages'
import { storage } from '@/kit/phone/storage'

// ---- memory: as long as the app runs

const memory = new Map<string, unknown>()

// ---- cache: items of the phone's storage, each a JSON text under its own key

const maxCacheBytes = 5 * 1024 * 1024
/** Keys that can be read and written here but are never evicted. */
const lastingItems = ['settings', 'vuex']
/** The storage key of the list of cached keys, oldest first. */
const orderItem = 'cacheOrder'

function read<Value>(key: string): Value | undefined {
  const text = storage.get(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  }
  catch {
    return text as Value
  }
}

/** The storage counts two bytes a character. */
const sizeOf = (key: string) => 2 * (key.length + (storage.get(key)?.length ?? 0))

function write(key: string, value: unknown) {
  const text = JSON.stringify(value)
  if (text === undefined) return storage.remove(key)
  if (lastingItems.includes(key)) return storage.set(key, text)

  storage.remove(key)
  const size = 2 * (key.length + text.length)
  if (size > maxCacheBytes) throw new Error(`Too large for the cache: ${key}`)
  const order = (read<string[]>(orderItem) ?? []).filter(other => storage.get(other) !== null)
  let total = order.reduce((sum, other) => sum + sizeOf(other), size)
  while (total > maxCacheBytes) {
    const oldest = order.shift()!
    total -= sizeOf(oldest)
    storage.remove(oldest)
  }
  storage.set(key, text)
  storage.set(orderItem, JSON.stringify([...order, key]))
}

// ---- database: named stores in the runtime's indexed database, where there is one

const dbName = 'zorvelDB'
let opened: Promise<IDBDatabase | undefined> | undefined

let isSilent = false

/**
 * Safari may never answer a page whose predecessor was using the database when it was left. Others answer late: a slow phone,
 * or while a tab holds an older version. Until then the page does without one.
 */
function inTime<Answer>(answer: Promise<Answer>): Promise<Answer | undefined> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      isSilent = true
      const hear = () => (isSilent = false)
      answer.then(hear, hear)
      resolve(undefined)
    }, isSilent ? 0 : 2000)
    answer.then(resolve, reject).finally(() => clearTimeout(timer))
  })
}

async function open(version?: number, change = (database: IDBDatabase): unknown => database.createObjectStore('globalData')) {
  if (typeof indexedDB === 'undefined') return undefined
  const request = indexedDB.open(dbName, version)
  return new Promise<IDBDatabase>((resolve, reject) => {
    request.onupgradeneeded = () => change(request.result)
    request.onerror = () => reject(request.error)
    request.onsuccess = () => {
      // Somebody wants to open a newer version.
      request.result.onversionchange = () => {
        opened = undefined
        request.result.close()
      }
      request.result.onclose = () => (opened = undefined)
      resolve(request.result)
    }
  })
}

/** A value counts as written when its transaction is complete: a full disk refuses it only then. A missing store holds nothing. */
async function inStore<Value>(
  name: string,
  act: (store: IDBObjectStore) => IDBRequest<Value>,
  mode: IDBTransactionMode = 'readwrite',
): Promise<Value | undefined> {
  const database = await openDB()
  if (!database?.objectStoreNames.contains(name)) return undefined
  const transaction = database.transaction(name, mode)
  return inTime(new Promise<Value>((resolve, reject) => {
    const request = act(transaction.objectStore(name))
    transaction.oncomplete = () => resolve(request.result)
    transaction.onabort = () => reject(transaction.error)
  }))
}

/** Undefined where the runtime has no indexed database or denies access to it. */
const openDB = () => inTime(opened ??= open().catch(() => undefined))

/** What has begun before goes to its end; what begins from here on opens the database again. */
async function closeDB() {
  const closing = opened && openDB()
  opened = undefined
  const database = await closing
  database?.close()
}

/** Stores are made and deleted only while a newer version opens. Another tab may have taken that one for a change of its own. */
async function haveStore(name: string, isWanted: boolean): Promise<void> {
  const database = await openDB()
  if (!database || database.objectStoreNames.contains(name) === isWanted) return
  await closeDB()
  const change = (newer: IDBDatabase) => isWanted ? newer.createObjectStore(name) : newer.deleteObjectStore(name)
  const changed = await inTime(open(database.version + 1, change))
  changed?.close()
  return haveStore(name, isWanted)
}

/** Empties the memory and the storage, but for the keys to keep. The database stays: it is for lists that are the same for everybody. */
export function forgetCachedData(keep: string[]) {
  for (const key of memory.keys()) if (!keep.includes(key)) memory.delete(key)
  const isKept = (key: string) => isOfPages(key) || [...keep, ...lastingItems, orderItem].includes(key)
  for (const key of storage.keys()) if (!isKept(key)) storage.remove(key)
}

/** What pages keep beyond their own life. Without an indexed database its values go into the cache. */
export const $dataManager = {
  getMemoryData: <Value>(key: string) => memory.get(key) as Value | undefined,
  setMemoryData: (key: string, value: unknown) => void memory.set(key, value),
  /** Reads a value and removes it. */
  getOnceMemoryData<Value>(key: string) {
    const value = memory.get(key) as Value | undefined
    memory.delete(key)
    return value
  },

  getCacheData: async <Value>(key: string) => read<Value>(key),
  setCacheData: async (key: string, value: unknown) => write(key, value),
  removeCacheData: async (key: string) => storage.remove(key),

  openDB: async () => void await openDB(),
  closeDB,
  async clearDB() {
    const database = await openDB()
    await Promise.all([...database?.objectStoreNames ?? []].map(name => $dataManager.clearDBData(name)))
  },
  createObjectStore: (storeName: string) => haveStore(storeName, true),
  deleteObjectStore: (storeName: string) => haveStore(storeName, false),

  async setDBData(storeName: string, key: string, value: unknown) {
    const isKept = await inStore(storeName, store => store.put(value, key)).then(written => written !== undefined, () => false)
    if (isKept) return storage.remove(key)
    // On a full disk an older value must not be read in its stead.
    await inStore(storeName, store => store.delete(key)).catch(() => {})
    write(key, value)
  },
  async getDBData<Value>(storeName: string, key: string): Promise<Value | undefined> {
    // What the database did not take is newer than what it holds.
    return read<Value>(key) ?? await inStore<Value>(storeName, store => store.get(key), 'readonly').catch(() => undefined)
  },
  async removeDBData(storeName: string, key: string) {
    storage.remove(key)
    await inStore(storeName, store => store.delete(key))
  },
  clearDBData: (storeName: string) => inStore(storeName, store => store.clear()),
  /** How many values a store holds. */
  getDBDataInfo: (storeName: string) => inStore(storeName, store => store.count(), 'readonly'),
}
