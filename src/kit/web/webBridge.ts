import { asAddress, navigateBack, navigateTo, openLink, type PageAddress, redirectTo, reLaunch } from '../page'
import { users } from '../frame/owner'
import { phone } from '../phone'
import { isOurs } from './ownSites'

/** What a page in the web view may ask of the app. */
const hostCalls = {
  navigateBack: () => navigateBack(),
  navigateTo: (address: PageAddress) => navigateTo(address),
  redirectTo: (address: PageAddress) => redirectTo(address),
  reLaunch: (address: PageAddress) => reLaunch(address),
  openLink: (address: string) => openLink(address),
  endSession: () => users.endSession(),
  position: () => phone.position({ maximumAge: 0 }),
  makeCall: (phoneNumber: string) => phone.makeCall(phoneNumber),
  canOpen: (app: string) => phone.canOpen(app),
  openAddress: (address: string) => phone.openAddress(address),
}
export type HostCalls = typeof hostCalls

export interface HostCall {
  call: keyof HostCalls
  argument?: string
}
export type HostAnswer = { value: unknown } | { hasFailed: true }

/** What a page may ask: a stranger only to be closed, and the web site, which has no member on a phone, to open the app's pages, too. */
const mayAsk = (call: keyof HostCalls, origin: string) =>
  origin === location.origin || call === 'navigateBack' || (call === 'openLink' && isOurs(origin))

/** Carries out a web page's call and answers on the message's port. */
export async function answerWebPage({ data, origin, ports: [port] }: MessageEvent<HostCall | undefined>) {
  if (!data?.call || !Object.keys(hostCalls).includes(data.call)) return
  const answer = (answer: HostAnswer) => port?.postMessage(answer)
  if (!mayAsk(data.call, origin)) return answer({ hasFailed: true })
  try {
    answer({ value: await hostCalls[data.call](asAddress(data.argument ?? '')) })
  }
  catch {
    answer({ hasFailed: true })
  }
}
