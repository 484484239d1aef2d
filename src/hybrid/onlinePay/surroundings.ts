import type { PageAddress } from '@/kit/page'
import { askHost, isFramed } from '../bridge'

/** Where a transit page stands, and its ways out. */
export interface Surroundings {
  href: string
  userAgent: string
  /** Absent when no app shows the page. */
  app?(how: 'redirectTo' | 'reLaunch', address: PageAddress): Promise<unknown>
  replace(address: string): void
  back(): void
}

/** A frame around the page that is not the app never answers. */
const unanswered = () => new Promise((_, reject) => setTimeout(reject, 5000, new Error('The app does not answer')))

export const browserSurroundings = (): Surroundings => ({
  href: location.href,
  userAgent: navigator.userAgent,
  app: isFramed() ? (how, address) => Promise.race([askHost(how, address), unanswered()]) : undefined,
  replace: address => location.replace(address),
  back: () => history.back(),
})

const shellOrigins = ['capacitor://localhost', 'https://localhost']

/** Partners return to the web site, whose pages cannot reach a phone's app: there the app's own copy takes over. */
export function moveIntoShell() {
  const shell = location.ancestorOrigins?.[0] ?? ''
  const mustMove = shellOrigins.includes(shell) && shell !== location.origin
  if (mustMove) location.replace(`${shell}/hybrid/html/onlinepay.html${location.search}`)
  return mustMove
}
