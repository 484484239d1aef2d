import { phone, systemInfo } from '@/kit/phone'
import { storage } from '@/kit/phone/storage'
import { currentPage, type PageAddress, reLaunch } from '@/kit/page'
import { parseQuery } from '@/kit/query'
import { isEdition } from './addresses'
import { whenKnown } from './members/answers'
import { getPointOpenStatus } from './members/pointsStatus'
import { GetSettings, parse, type Settings } from './settings'
import { useCommonStore } from './store/common'
import { mayUse } from './utils/mayUse'

/** What the home page hangs on. */
export const homeNeeds = () => useCommonStore().QuvexTraceId || isEdition('veldra') ? [] : [getPointOpenStatus]

/** The home page of this user. */
export function getIndexPageUrl(): PageAddress {
  if (useCommonStore().QuvexTraceId) return '/pages/product3.0/hotel/index/index?isPrivate=1'
  if (isEdition('veldra')) return '/pages/index3.0/veldra/index'
  return GetSettings().isOpenBonusPoints ? '/pages/index3.0/index' : '/pages/index/index'
}

/** Nobody is kept from his home, nor from signing out. */
export function whenHomeKnown(go: (settings: Settings) => unknown) {
  const [ask] = homeNeeds()
  return ask ? whenKnown(ask, go, undefined, true) : go(GetSettings())
}

export const openHome = (open: (home: PageAddress) => unknown = reLaunch) => whenHomeKnown(() => open(getIndexPageUrl()))

/** What a web-view page needs of the member; it finds the token in the settings record that it shares with the app. */
export function getIframeStorage() {
  const { platId, refId, MemberInfo, Version, currentApi, wmApiUrl, commonApiUrl, bookingMethod, isOpenBonusPoints } = GetSettings()
  const { Token, ...member } = MemberInfo ?? {}
  return { platId, refId, MemberInfo: MemberInfo && member, Version, currentApi, wmApiUrl, commonApiUrl, bookingMethod, isOpenBonusPoints }
}

/** A parameter of the web page's address; null without one, as always in the phone app. */
export function GetQueryString(name: string): string | null {
  if (typeof location === 'undefined') return null
  const search = new RegExp(`[?&]${name}=([^&]*)`).exec(location.search)?.[1]
  // What stands behind "#" the app itself has encoded. Platforms put parameters of their own before it.
  const value = search === undefined ? parseQuery(location.hash.split('?')[1] ?? '')[name] : decodeURI(search)
  return value?.replace('#/', '') ?? null
}

export function SetBarTitle(title: string) {
  const page = currentPage()
  if (page) page.title = title
}

/** 0 black, 1 white text on blue. */
export function SetTitleColor(kind: number) {
  const page = currentPage()
  if (page && (kind === 0 || kind === 1)) Object.assign(page, { barColor: kind ? '#ffffff' : '#000000', barBackground: '#328bef' })
}

/** The service's numbers may end in a line break. */
export async function callPhone(phoneNumber: string) {
  const isAllowed = await mayUse('callPhone').catch(() => false)
  if (isAllowed) await phone.makeCall(phoneNumber.replaceAll('\r\n', ''))
}

export const isIos = () => phone.system === 'iOS'

/** Above a notch, iOS keeps more free than the 20 px of a plain status bar. */
export const isHasBangsIphone = () => isIos() && systemInfo().statusBarHeight > 20

/** Pages ask for the platform around a web build by its id: see `isSpecialPlat`. */
export const isWXOrDD = () => false

const tenMinutes = 600_000
const waiting: { time?: ReturnType<typeof setTimeout>, timeTrain?: ReturnType<typeof setTimeout> } = {}

/** Calls back after ten minutes. Only the newest such call can be taken back. */
export function time(callback: () => unknown) {
  waiting.time = setTimeout(callback, tenMinutes)
}
export const clearTime = () => clearTimeout(waiting.time)

/** The same, apart from the others, for trains. */
export function timeTrain(callback: () => unknown) {
  waiting.timeTrain = setTimeout(callback, tenMinutes)
}
export const clearTimeTrain = () => clearTimeout(waiting.timeTrain)

/** What a web build around the app keeps in the `data` of the record. */
export const getLocalStorage = (): object => (parse(storage.get('settings')) as { data?: object }).data ?? {}
export function setLocalStorage(data = {}) {
  storage.set('settings', JSON.stringify({ ...parse(storage.get('settings')), data }))
}
