import type { PageAddress } from '@/kit/page'
import type { HostAnswer, HostCall, HostCalls } from '@/kit/web/webBridge'

export const isFramed = () => typeof parent !== 'undefined' && parent !== window

/** Has the app that shows this page do something. Rejects when it cannot, or when there is no app. */
export function askHost<Name extends keyof HostCalls>(call: Name, ...[argument]: Parameters<HostCalls[Name]>) {
  return new Promise<Awaited<ReturnType<HostCalls[Name]>>>((resolve, reject) => {
    if (!isFramed()) return reject(new Error('No app shows this page'))
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = ({ data }: MessageEvent<HostAnswer>) =>
      'value' in data ? resolve(data.value as never) : reject(new Error(`The app cannot ${call}`))
    // On a phone the chat stands on another site than the app. No call carries a secret.
    parent.postMessage({ call, argument } satisfies HostCall, '*', [port2])
  })
}

export const leave = () => askHost('navigateBack').catch(() => history.back())

/** The application under which the app has led here has served. */
export const tellOrdered = () => isFramed() && parent.postMessage({ action: 'ordered' }, location.origin)

/** Without an app around it, the page gives way to the app's web build. */
export function openAppPage(how: 'navigateTo' | 'redirectTo', address: PageAddress) {
  if (isFramed()) askHost(how, address).catch(() => {})
  else globalThis.location?.[how === 'navigateTo' ? 'assign' : 'replace'](`../../#${address}`)
}
