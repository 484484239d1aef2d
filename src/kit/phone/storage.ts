/** The phone's key-value storage; without one (in tests) it lasts as long as the process. */
const inMemory = new Map<string, string>()
const disk = typeof localStorage === 'undefined' ? undefined : localStorage

export const storage = {
  get: (key: string): string | null => (disk ? disk.getItem(key) : (inMemory.get(key) ?? null)),
  /** Throws when the storage is full. */
  set(key: string, text: string) {
    if (disk) disk.setItem(key, text)
    else inMemory.set(key, text)
  },
  remove(key: string) {
    disk?.removeItem(key)
    inMemory.delete(key)
  },
  keys: (): string[] => (disk ? Object.keys(disk) : [...inMemory.keys()]),
  clear() {
    disk?.clear()
    inMemory.clear()
  },
}
