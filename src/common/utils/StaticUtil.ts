import { phone } from '@/kit/phone'
import { deployment } from '../deployment'

export function removeQueryParamFromUrl(address: string, key: string): string {
  return address
    .replace(new RegExp(`([?&])${key}=[^&]*(&?)`, 'i'), (_, start: string, next: string) => (next ? start : ''))
    .replace(/[?&]$/, '')
}

export function isPersonalWechat(): boolean {
  const agent = globalThis.navigator?.userAgent ?? ''
  return /micromessenger\/\d/i.test(agent) && !/wxwork\/\d/i.test(agent)
}

/** Only web builds offer WeChat pay, and not under every address. */
export function canUseWechatPay(): boolean {
  const origin = globalThis.location?.origin
  return !phone.system && !!origin && !deployment.noWechatPayOrigins.includes(origin)
}

/** Only web addresses and our own paths: another scheme could run a script with the app's rights. */
export function isWebAddress(address: string) {
  return !!address && /^https?:$/.test(new URL(address, 'https://our.site').protocol)
}
