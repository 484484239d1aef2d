interface Place {
  get(key: string): string | null | undefined
  set(key: string, text: string): void
  remove(key: string): void
  keys(): Iterable<string>
}

/** Nothing where the browser has none or forbids it, which only touching it tells. */
function disk(name: 'localStorage' | 'sessionStorage'): Place[] {
  try {
    const texts = globalThis[name]
    texts.getItem('')
    return [{
      get: key => texts.getItem(key),
      set: (key, text) => texts.setItem(key, text),
      remove: key => texts.removeItem(key),
      keys: () => Object.keys(texts),
    }]
  }
  catch {
    return []
  }
}

/** A page in the web view shares it with the app around it. */
function memory(): Place {
  let texts = new Map<string, string>()
  try {
    texts = (parent as { unkeptTexts?: typeof texts }).unkeptTexts ??= texts
  }
  catch {
    // Another site stands around this page, or there is no browser.
  }
  return {
    get: key => texts.get(key),
    set: (key, text) => texts.set(key, text),
    remove: key => texts.delete(key),
    keys: () => texts.keys(),
  }
}

function takes(place: Place, key: string, text: string) {
  try {
    place.set(key, text)
    return true
  }
  catch {
    return false
  }
}

/** Tells one text from another. */
function markOf(text?: string | null) {
  let sum = 0
  for (let index = 0; index < (text?.length ?? 0); index++) sum = (sum * 31 + text!.charCodeAt(index)) | 0
  return `${text?.length} ${sum}`
}

/** Nothing in it throws: what a full or forbidden disk refuses is only forgotten sooner. */
export function openStorage() {
  /** The first that takes a text keeps it: for good, as long as the tab, or as long as the app runs. */
  const places = [...disk('localStorage'), ...disk('sessionStorage'), memory()]
  const [lasting, ...others] = places as [Place, ...Place[]]
  const newerBy: Partial<Record<string, typeof markOf>> = {}
  const lastingMark = (key: string) => `${(newerBy[key] ?? markOf)(lasting.get(key))}\n`

  return {
    /** What another tab writes counts here only if it changes this, where the disk has refused a text of this one. */
    newerBy,
    get(key: string): string | null {
      const newer = others.map(place => place.get(key)).find(own => typeof own === 'string')
      const mark = newer && lastingMark(key)
      // Another tab may have written since.
      return mark && newer.startsWith(mark) ? newer.slice(mark.length) : lasting.get(key) ?? null
    },
    set(key: string, text: string) {
      const isLasting = takes(lasting, key, text)
      // The older text stays for the other tabs: without one, nobody is signed in there.
      const marked = isLasting ? '' : lastingMark(key) + text
      const keeper = isLasting ? undefined : others.find(place => takes(place, key, marked))
      for (const place of others) if (place !== keeper) place.remove(key)
    },
    remove(key: string) {
      for (const place of places) place.remove(key)
    },
    keys: (): string[] => [...new Set(places.flatMap(place => [...place.keys()]))],
    clear() {
      for (const place of places) for (const key of [...place.keys()]) place.remove(key)
    },
  }
}

/** The phone's key-value storage. */
export const storage = openStorage()
