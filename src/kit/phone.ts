import type { Phone } from './phone/types'
import { browserPhone } from './phone/browser'

export type { CameraPreview, ImageSource, PaymentProvider, Phone, PhonePermission, Position, PositionOptions } from './phone/types'

interface NativeShell {
  isNativePlatform(): boolean
  getPlatform(): string
}
/** The native shell puts this into the page before any script of ours runs. */
const shell = (globalThis as { Capacitor?: NativeShell }).Capacitor

/** Loaded when first used, so that the browser's build never waits for it. */
function nativePhone(): Phone {
  const half = () => import('./phone/native').then(module => module.nativePhone)
  return new Proxy({ system: shell!.getPlatform() === 'ios' ? 'iOS' : 'Android' } as Phone, {
    get: (own, name: keyof Phone) => name === 'system'
      ? own.system
      : async (...args: never[]) => ((await half())[name] as (...args: never[]) => unknown)(...args),
  })
}

/** Everything the phone itself does for the app. Tests put their own functions in. */
export const phone: Phone = shell?.isNativePlatform() ? nativePhone() : { ...browserPhone }

/** Heights and widths in px, as they are now. */
export function systemInfo() {
  if (typeof document === 'undefined') {
    return { platform: 'web', windowWidth: 375, windowHeight: 812, safeAreaWidth: 375, statusBarHeight: 0 }
  }
  const app = document.getElementById('app') ?? document.body
  const inset = getComputedStyle(document.documentElement).getPropertyValue('--safe-top')
  return {
    platform: phone.system === 'iOS' ? 'ios' : phone.system === 'Android' ? 'android' : 'web',
    windowWidth: app.clientWidth,
    windowHeight: app.clientHeight,
    safeAreaWidth: app.clientWidth,
    statusBarHeight: Number.parseFloat(inset) || 0,
  }
}
