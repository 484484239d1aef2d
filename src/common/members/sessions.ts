import { currentPage, type OpenPage } from '@/kit/page'
import { GetSettings } from '../settings'

// Web pages need these without all that a sign-out clears.

export const sessions = {
  ended: 0,
  /** A partner's code is on its way to sign the user in; the page waits for that. */
  signOn: undefined as { answer: Promise<void>, page?: OpenPage } | undefined,
}

export const isSigningOn = () => !!sessions.signOn && sessions.signOn.page === currentPage()

/** Tells an account that comes back without naming it. */
export const markOf = (memberId = '') => [...memberId].reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) % 1e9, 7)

/** Of the account that is signed in, or was the last one on this phone. */
export function lastMark() {
  const { MemberInfo, lastAccount } = GetSettings()
  return MemberInfo?.MemberId ? markOf(MemberInfo.MemberId) : lastAccount
}
