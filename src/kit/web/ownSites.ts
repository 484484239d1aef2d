let isWebSite = (_origin: string) => false
/** On a phone the app's web site is another one than its own. Partners lead back to it. */
export const nameOwnSites = (own: typeof isWebSite) => void (isWebSite = own)

/** Whether the app listens to a page from there. */
export const isOurs = (origin: string) => origin === location.origin || isWebSite(origin)
