import { draftWhileOpen } from '@/kit/draft'
import { globalData } from '@/common/globalData'
import { handOver } from '@/common/handOver'

/** The SMS code for the next step. It lets a new member or a new password in, so it stays out of the address. */
export const checkedCode = handOver<string>()

/** The service knows the run of the app that has proved the number, so a reloaded page goes on as that one. */
export function keptCode() {
  const kept = draftWhileOpen('checkedCode', (): { code: string, sessionId: string } => ({ code, sessionId: globalData.sessionId }))()
  const code = kept?.code ?? checkedCode.take() ?? ''
  if (kept) globalData.sessionId = kept.sessionId
  return code
}
