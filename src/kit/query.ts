/** The app's pages, which its list of them declares. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface KnownRoutes {}
/** A page's path, without a leading slash. */
export type Route = keyof KnownRoutes & string
/** What opens a page: "/" with its route, and a query. */
export type PageAddress = `/${Route}` | `/${Route}?${string}`

/** For an address that the service, a partner or a web page names; opening one that leads nowhere is reported. */
export const asAddress = (address: string) => address as PageAddress

export const routeOf = (address: PageAddress) => address.slice(1).split('?')[0] as Route

/** A page's query, decoded. */
export type Query = Partial<Record<string, string>>
export type QueryValues = Record<string, string | number | boolean | undefined>

export function parseQuery(text: string): Query {
  return Object.fromEntries(new URLSearchParams(text.replaceAll('+', '%2B')))
}

/** An address with its query; values are encoded here, so nobody encodes them before. Empty ones are left out. */
export function withQuery(path: PageAddress, query: QueryValues): PageAddress
export function withQuery(path: string, query: QueryValues): string
export function withQuery(path: string, query: QueryValues) {
  return withPairs(path, Object.entries(query).filter(([, value]) => value !== undefined && value !== ''))
}

/** Whoever is asked may tell an empty value from a missing one. */
export function withPairs(path: string, values: [string, unknown][]) {
  const pairs = values.map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value as string)}`)
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}
