import type { PageAddress } from '@/kit/page'
import { shellAround, unanswered } from '@/kit/web/host'
import { askHost, isFramed, leave } from '../bridge'

/** Where a transit page stands, and its ways out. */
export interface Surroundings {
  href: string
  userAgent: string
  /** Absent when no app shows the page. */
  app?(how: 'redirectTo' | 'reLaunch', address: PageAddress): Promise<unknown>
  replace(address: string): void
  back(): void
  /** Closes the app's page around this one. */
  leave(): unknown
}

export const browserSurroundings = (): Surroundings => ({
  href: location.href,
  userAgent: navigator.userAgent,
  app: isFramed() ? (how, address) => Promise.race([askHost(how, address), unanswered()]) : undefined,
  replace: address => location.replace(address),
  back: () => history.back(),
  leave,
})

/** Partners return to the web site, whose pages know nothing of a phone's member: there the app's own copy takes over. */
export function moveIntoShell() {
  const shell = shellAround()
  if (shell) location.replace(`${shell}/hybrid/html/onlinepay.html${location.search}`)
  return !!shell
}
