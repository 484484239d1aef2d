import { asAddress, navigateBack, navigateTo, type PageAddress, redirectTo, reLaunch } from '../page'
import { users } from '../frame/owner'
import { phone } from '../phone'

/** What a page in the web view may ask of the app. */
const hostCalls = {
  navigateBack: () => navigateBack(),
  navigateTo: (address: PageAddress) => navigateTo(address),
  redirectTo: (address: PageAddress) => redirectTo(address),
  reLaunch: (address: PageAddress) => reLaunch(address),
  endSession: () => users.endSession(),
  position: () => phone.position(),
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

/** Carries out a web page's call and answers on the message's port. A page of another site may only ask to be closed. */
export async function answerWebPage({ data, origin, ports: [port] }: MessageEvent<HostCall | undefined>) {
  if (!data?.call || !Object.keys(hostCalls).includes(data.call)) return
  const answer = (answer: HostAnswer) => port?.postMessage(answer)
  if (origin !== location.origin && data.call !== 'navigateBack') return answer({ hasFailed: true })
  try {
    answer({ value: await hostCalls[data.call](asAddress(data.argument ?? '')) })
  }
  catch {
    answer({ hasFailed: true })
  }
}
