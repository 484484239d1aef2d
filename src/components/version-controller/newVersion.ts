import { phone } from '@/kit/phone'
import { stamp } from '@/common/clock'
import { GetVersionInfo, type VersionReply } from '@/common/endpoints/app/config'
import { ask, GetResultState } from '@/common/request'
import { GetSettings, version } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** When the member last answered the offer of a newer version, in ms. */
    LastVersionTip?: number
  }
}

const day = 86_400_000

/** The newer version that the phone could have; the member is asked once a day. A browser always has the newest. */
export async function findNewVersion(): Promise<VersionReply | undefined> {
  if (!phone.system || stamp() - (GetSettings().LastVersionTip ?? 1) <= day) return undefined
  const reply = await ask(GetVersionInfo, { type: phone.system === 'iOS' ? 6 : 5, VersionType: 3, RefId: 0 })
  return GetResultState(reply) && compareVersion(version, reply!.Version) ? reply : undefined
}

/** Whether `latest` is newer. Compares three parts, and a longer part is greater: "8.13.00" comes after "8.13.0". */
export function compareVersion(current = '', latest = ''): boolean {
  if (!current || !latest) return false
  const own = current.split('.').slice(0, 3)
  const newest = latest.split('.').slice(0, 3)
  for (const [index, part] of own.entries()) {
    const other = newest[index]
    if (other === undefined) return false
    if (Number(other) > Number(part) || other.length > part.length) return true
    if (Number(other) < Number(part)) return false
  }
  return newest.length > own.length && latest.startsWith(current)
}
