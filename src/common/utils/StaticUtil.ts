import { phone } from '@/kit/phone'
import { deployment } from '../deployment'

export { px2rpx, rpx2px } from '@/kit/units'

/** The value at a path like `SubItemList[0].Longitude`, or `fallback` when there is none. */
export function get<Value>(object: unknown, path: string, fallback?: Value): Value {
  let value = object as Record<string, unknown> | undefined
  for (const [step, , quoted] of path.matchAll(/\[(["'])(.*?)\1\]|[^.[\]]+/g)) value = value?.[quoted ?? step] as typeof value
  return (value == null || Number.isNaN(value) ? fallback : value) as Value
}

/** Of "#rgb" and "#rrggbb"; any other text is black. */
export function hexToRgb(colour: string) {
  const digits = colour.length === 4 ? colour.replace(/\w/g, '$&$&') : colour.length === 7 ? colour : ''
  const part = (index: number) => Number.parseInt(digits.slice(index, index + 2), 16) || 0
  return { r: part(1), g: part(3), b: part(5) }
}

/** The decoded value of a key in an address's query, or null. */
export function getQueryParamFromUrl(address: string, key: string): string | null {
  const pair = address.split('?')[1]?.split('&').find(pair => pair.startsWith(`${key}=`))
  if (pair === undefined) return null
  const value = pair.slice(key.length + 1)
  try {
    return decodeURIComponent(value)
  }
  catch {
    return value
  }
}

export function removeQueryParamFromUrl(address: string, key: string): string {
  return address
    .replace(new RegExp(`([?&])${key}=[^&]*(&?)`, 'i'), (_, start: string, next: string) => (next ? start : ''))
    .replace(/[?&]$/, '')
}

/** Encodes every value of the query, and drops the empty ones. */
export function encodeUrlParam(address: string): string {
  const [path, ...rest] = address.split('?')
  const query = rest.join('?')
  if (!query) return address
  const pairs = query.split('&').map(pair => pair.split(/=(.*)/s)).filter(([, value]) => value)
  return `${path}?${pairs.map(([name, value]) => `${name}=${encodeURIComponent(value!)}`).join('&')}`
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
  try {
    return !!address.trim() && /^https?:$/.test(new URL(address, 'https://our.site').protocol)
  }
  catch {
    return false
  }
}
