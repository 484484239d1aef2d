import type { World } from './world'

/** A way into the app that none of its pages opens, such as the link in a message. */
export interface DeskLink {
  title: string
  /** A route of the app with its query. */
  address: string
}

const makers = new Map<string, (world: World) => DeskLink[]>()

/** Puts ready links on the desk. `subject` names the group. */
export function deskLinks(subject: string, make: (world: World) => DeskLink[]) {
  makers.set(subject, make)
}

export const deskLinksOf = (world: World) => [...makers.values()].flatMap(make => make(world))

/** Blanks become "%20": the app reads "+" as itself. */
export const appAddress = (route: string, query: Record<string, string | number>) =>
  `${route}?${Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&')}`
