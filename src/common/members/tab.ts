import { forgetClosedPages } from '@/kit/draft'
import { currentPage, navigateBack, navigateTo, pages, redirectTo, reLaunch, reloadApp, stepsToOwnPage } from '@/kit/page'
import { isOthers, startUsers } from '@/kit/frame/owner'
import { isSpecialPlat } from '../addresses'
import { getIndexPageUrl } from '../app'
import { inform } from '../feedback'
import { changeSettings, GetSettings, isTabOver, type Settings, shownSettings, startTab } from '../settings'
import { identityOf, lenderOf, needsSignIn } from './lender'
import { forgetSignOnCode, setCustomerNull } from './member'
import { sessions } from './sessions'

const loginPage = 'pages/loginAndRegister/login/login'

/** Earlier versions kept in the record what a link lends. */
function forgetLent() {
  changeSettings((settings: Settings & { outPayer?: unknown }) => {
    delete settings.outPayer
    if (!settings.isLogin) delete settings.MemberInfo
  })
}

/** The end of a link's identity is not the end of his session. */
function endSession() {
  if (identityOf(false)) return redirectTo(`/${loginPage}`)
  setCustomerNull()
  navigateTo(`/${loginPage}`)
}

/** A member has an account for each of his enterprises. Every open page belongs to the one for which it was opened. */
export function startMembers() {
  forgetLent()
  // Pages in the web view send as the page around them.
  Object.assign(globalThis, { lenderOf: identityOf })
  startUsers({
    isLent: page => !!lenderOf(false, page),
    needsSignIn,
    signedIn: () => shownSettings.value.MemberInfo?.MemberId || undefined,
    // Another platform's app brings its user to the start page.
    endSession,
    signIn: () => navigateTo(isSpecialPlat() ? '/pages/index2.0/start' : `/${loginPage}`),
  })
}

/** Once another tab has signed somebody in or out, this one starts anew: all that it remembers is the last member's. */
export function followOtherTabs() {
  startTab(() => {
    forgetClosedPages()
    // The link that was opened last counts.
    if (sessions.signOn) forgetSignOnCode()
    reloadApp()
  })
  for (const event of ['storage', 'pageshow', 'focus']) addEventListener(event, isTabOver)
  document.addEventListener('visibilitychange', isTabOver)
}

/** When the app has started with the pages that were open before. */
export function leaveOthersPages() {
  const { isLogin, MemberName = '', CompanyName = '' } = GetSettings()
  // Those below are passed over by "back".
  if (!isOthers(currentPage()!)) {
    // He has signed in in another tab, or the app was ended before it could lead him on.
    const isDone = isLogin && currentPage()!.route === loginPage && pages.length > 1
    return void (isDone && navigateBack(stepsToOwnPage() || 1))
  }
  if (pages.every(isOthers)) reLaunch(getIndexPageUrl())
  else navigateBack()
  // A token of the back office signs in without names, which come later.
  const change = CompanyName || MemberName ? `当前登录的是${CompanyName}${MemberName}` : '登录账号已更换'
  void inform(`${change}。原账号打开的页面已关闭，未提交的内容不会提交。`)
}
