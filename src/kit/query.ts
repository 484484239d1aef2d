/** A page's query, decoded. */
export type Query = Partial<Record<string, string>>
export type QueryValues = Record<string, string | number | boolean | undefined>

export function parseQuery(text: string): Query {
  return Object.fromEntries(new URLSearchParams(text.replaceAll('+', '%2B')))
}

/** An address with its query; values are encoded here, so nobody encodes them before. Empty ones are left out. */
export function withQuery(path: string, query: QueryValues): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== '')
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value as string)}`)
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}
