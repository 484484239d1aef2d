/** A value of the page's query, decoded; names match in any case, and the first counts. */
export function getQueryString(name: string, search = globalThis.location?.search ?? ''): string | null {
  const pairs = [...new URLSearchParams(search.replaceAll('+', '%2B'))]
  return pairs.find(([key]) => key.toLowerCase() === name.toLowerCase())?.[1] ?? null
}

/** The record that a text holds as JSON; an empty one when it holds none. */
export function recordIn<Fields extends object>(text: string | null): Partial<Fields> {
  try {
    const value = JSON.parse(text ?? '')
    return value && typeof value === 'object' ? value : {}
  }
  catch {
    return {}
  }
}
