import { storage } from '@/kit/phone/storage'
import { pick } from './utils/pick'

/** Where the phone keeps its `clockLag` from one launch to the next. */
export const clockLagItem = 'clockLag'

/** What lasts for one run of the app. Subjects declare their hand-over fields beside their code, as for the settings. */
export interface GlobalData {
  /** Approvals that wait for the member, as text. */
  waitHandleCount: string
  /** Car service last chosen on the car pages. */
  platformType: number
  /** The id of this app run, sent to the service; created by the first request. */
  sessionId: string
  banners: unknown[]
  /** ms by which the phone's clock is behind the service's; `clock.ts` keeps it */
  clockLag: number
}

const fresh = (): GlobalData => ({
  waitHandleCount: '0',
  platformType: -1,
  sessionId: '',
  banners: [],
  clockLag: Number(storage.get(clockLagItem)) || 0,
})

export const globalData = fresh()

/** Resets everything to its initial value, except the fields in `keep`. */
export function resetGlobalData(keep: (keyof GlobalData)[] = []) {
  const kept = pick(globalData, keep)
  for (const key of Object.keys(globalData)) delete (globalData as unknown as Record<string, unknown>)[key]
  Object.assign(globalData, fresh(), kept)
}
