import { addressOf, currentPage, type OpenPage, pages } from '@/kit/page'
import { forgetPages, keptState } from '@/kit/frame/keptPages'
import { GetSettings } from '../settings'
import { lend, loan } from './loan'

declare module '@/kit/pageLife' {
  interface RouteSettings {
    isOfOrder?: boolean
  }
}

const cashier = 'pages/payment/pay/pay'
const isApproval = (page: OpenPage) => addressOf(page) === loan?.approval

/** An order's payment and its page; or an approval, with what lies on it. */
function isServed(page: OpenPage) {
  // A member's own page waits for him, wherever it lies.
  if (loan?.approval) return !page.settings.isForAnybody && !page.owner && pages.slice(0, pages.indexOf(page) + 1).some(isApproval)
  const { serialNo, SerialNo, orderNo } = page.query
  const named = [serialNo, SerialNo, orderNo].filter(no => no !== undefined)
  return !!page.settings.isOfOrder && !!named.length && named.every(no => loan?.orderNos?.includes(no))
}

/**
 * In whose name the page sends, if that is not whoever is signed in. Only the cashier pays and only the approval's page decides; the
 * others are there to look at.
 */
export function lenderOf(isCommand = false, page = currentPage(), isHisOwnToo = false) {
  if (!loan || !page || !isServed(page)) return
  const signedIn = GetSettings().MemberInfo?.MemberId
  if (loan.approval ? signedIn : signedIn === loan.lender.MemberId && !isHisOwnToo) return
  return !isCommand || page.route === cashier || isApproval(page) ? loan.lender : undefined
}

/** What a call carries in place of the record's member. His own link works also after his session has ended. */
export const identityOf = (isCommand?: boolean) => lenderOf(isCommand, currentPage(), true)

/** He has come back to a pay link that he had left. */
export const isLinkOver = (page = currentPage()) => !loan && page?.route === cashier && page.query.isoutpay === '1'

/** Every call from the page on top would lead to the login page. */
export const isUnknownUser = () => !GetSettings().MemberInfo?.MemberId && !lenderOf()

/** Whoever looks at an order by a link goes on from there as himself. The cashier opens the payment's own web pages. */
export const needsSignIn = (page: OpenPage) =>
  !!loan?.orderNos && !!lenderOf() && currentPage()!.route !== cashier
  && !GetSettings().MemberInfo?.MemberId && !page.settings.isForAnybody && !isServed(page)

/** Once none of its pages is open any more, or the service takes it no longer. */
export function endLoan(isRefused = false) {
  if (!loan || (!isRefused && pages.some(isServed))) return
  lend()
  forgetPages(id => !!keptState(id)?.isLent)
}
