import type { PersonName } from '../subjects/members/people'
import type { World } from './world'

/** A way into the app from outside: the link in a message, or a short cut to a case. */
export interface DeskLink {
  title: string
  /** A route of the app with its query. */
  address: string
  /** The desk signs this member in first. */
  member?: PersonName
}

const makers = new Map<string, (world: World) => DeskLink[]>()

/** Puts ready links on the desk. Each heading is used once. */
export function deskLinks(heading: string, make: (world: World) => DeskLink[]) {
  makers.set(heading, make)
}

export const deskLinksOf = (world: World) => [...makers].flatMap(([heading, make]) => make(world).map(link => ({ heading, ...link })))

/** Blanks become "%20": the app reads "+" as itself. */
export const appAddress = (route: string, query: Record<string, string | number>) =>
  `${route}?${Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`).join('&')}`
