import type { OpenPage } from '../pageLife'

/** The kit knows a user only by a text, which the app gives. */
export interface Users {
  /** Reactive; nothing while nobody is signed in. */
  signedIn(): string | undefined
  signIn(): void
  /** A web page has heard from the service that the user's session is over. */
  endSession(): void
  /** The page works for somebody else, whoever is signed in. */
  isLent(page: OpenPage): boolean
  /** The page on top leads there only after a sign-in. */
  needsSignIn(page: OpenPage): boolean
}

export let users: Users = {
  signedIn: () => undefined,
  signIn: () => {},
  endSession: () => {},
  isLent: () => false,
  needsSignIn: () => false,
}
export const startUsers = (own: Users) => void (users = own)

/** Who opened the page, or has signed in since. */
export const ownerOf = (page: OpenPage) =>
  users.isLent(page) ? undefined : page.owner ?? (page.settings.isForAnybody ? undefined : users.signedIn())

/** Only such a page is drawn and can send something. */
export const isHis = (page: OpenPage) => ownerOf(page) === undefined || ownerOf(page) === users.signedIn()

/** Somebody else's, while a user is signed in: he never comes there. */
export const isOthers = (page: OpenPage) => !!users.signedIn() && !isHis(page)
