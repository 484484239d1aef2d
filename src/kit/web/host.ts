import type { HostAnswer, HostCall, HostCalls } from './webBridge'

export const isFramed = () => typeof parent !== 'undefined' && parent !== window

/** Has the app that shows this page do something. Rejects when it cannot, or when there is no app. */
export function askHost<Name extends keyof HostCalls>(call: Name, ...[argument]: Parameters<HostCalls[Name]>) {
  return new Promise<Awaited<ReturnType<HostCalls[Name]>>>((resolve, reject) => {
    if (!isFramed()) return reject(new Error('No app shows this page'))
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = ({ data }: MessageEvent<HostAnswer>) =>
      'value' in data ? resolve(data.value as never) : reject(new Error(`The app cannot ${call}`))
    // On a phone this page may stand on another site than the app. No call to a stranger carries a secret.
    parent.postMessage({ call, argument } satisfies HostCall, '*', [port2])
  })
}

/** A frame around the page that is not the app never answers, nor does a phone's older app that cannot do what it is asked. */
export const unanswered = () => new Promise<never>((_, reject) => setTimeout(reject, 5000, new Error('The app does not answer')))

const shellOrigins = ['capacitor://localhost', 'https://localhost']

/** The phone's app around a page of the web site; an empty text without one. */
export function shellAround(): string {
  const shell = globalThis.location?.ancestorOrigins?.[0] ?? ''
  return shellOrigins.includes(shell) && shell !== location.origin ? shell : ''
}

/**
 * Partners, and banners, may lead to the app's own address. In a frame of the app that gives way to the app around it, and nothing
 * starts here. Other sites may frame the app as they like.
 */
export function startUnlessWithin(start: () => void) {
  const isWithin = isFramed() && (!!frameElement || !!shellAround())
  if (!isWithin) return start()
  Promise.race([askHost('openLink', location.hash.slice(1) || location.search), unanswered()]).catch(start)
}
