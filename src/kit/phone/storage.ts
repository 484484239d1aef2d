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

/** Nothing in it throws: what a full or forbidden disk refuses is only forgotten sooner. */
export function openStorage() {
  /** The first that takes a text keeps it: for good, as long as the tab, or as long as the app runs. */
  const places = [...disk('localStorage'), ...disk('sessionStorage'), memory()]

  return {
    get(key: string): string | null {
      for (const place of places) {
        const text = place.get(key)
        if (typeof text === 'string') return text
      }
      return null
    },
    set(key: string, text: string) {
      const keeper = places.find(place => takes(place, key, text))
      // An older text elsewhere must not be read in its stead.
      for (const place of places) if (place !== keeper) place.remove(key)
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
