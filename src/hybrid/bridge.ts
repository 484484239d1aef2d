import type { PageAddress } from '@/kit/page'
import { askHost, isFramed } from '@/kit/web/host'

export { askHost, isFramed }

export const leave = () => askHost('navigateBack').catch(() => history.back())

/** The application under which the app has led here has served. */
export const tellOrdered = () => isFramed() && parent.postMessage({ action: 'ordered' }, location.origin)

/** Without an app around it, the page gives way to the app's web build. */
export function openAppPage(how: 'navigateTo' | 'redirectTo', address: PageAddress) {
  if (isFramed()) askHost(how, address).catch(() => {})
  else globalThis.location?.[how === 'navigateTo' ? 'assign' : 'replace'](`../../#${address}`)
}
