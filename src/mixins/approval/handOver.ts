import { addressOf, type OpenPage } from '@/kit/page'
import { globalData } from '@/common/globalData'
import { lend, loan } from '@/common/members/loan'
import { GetSettings } from '@/common/settings'

declare module '@/common/globalData' {
  interface GlobalData {
    /** The place in the inbox of the row that was opened last; -1 for none. */
    approvalIndex?: number
    /** That row has been decided. */
    approvalState?: boolean
  }
}

/**
 * The opened row no longer waits for him: the inbox drops it when it shows again. After a decision of which this isn't known, since the
 * next level may be his too, it loads anew.
 */
export const markDecided = () => void (globalData.approvalState = true)

/** The makers of links encode a member's id up to three times, and some not at all; others turn its "+" into a blank. */
export function linkedMemberId(id = '') {
  const decode = (text: string) => text.replace(/%([\da-f]{2})/gi, (_, code: string) => String.fromCharCode(Number.parseInt(code, 16)))
  return decode(decode(id)).replace(/\s/g, '+')
}

/** An approval link lends its identity to a phone on which nobody is signed in. Tells whether it did. */
export function borrowApprover(page: OpenPage): boolean {
  const { query } = page
  // Some of the apps that pass a link on turn its keys into lower case, and "+" into blanks.
  const MemberId = (query.approveMemberId || query.approvememberid)?.replace(/\s/g, '+')
  const Token = query.approveToken || query.approvetoken || ''
  if (!MemberId || GetSettings().MemberInfo?.MemberId) return false
  // After a reload this tab still has it.
  if (!Token) return loan?.approval === addressOf(page)
  lend({ lender: { MemberId, Token }, approval: addressOf(page) })
  return true
}
