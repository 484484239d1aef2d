import { navigateTo } from '@/kit/page'
import { isSpecialPlat } from '@/common/addresses'
import { whenKnown } from '@/common/members/answers'
import { getCustomerIndexInfo } from '@/common/members/customer'
import { GetSettings } from '@/common/settings'
import { useHomeStore } from '@/common/store/home'

// What the entries of a home have in common.

/** Inside another platform's app, that app signs the user in. */
export function toLogin() {
  if (!isSpecialPlat()) navigateTo('/pages/loginAndRegister/login/login')
}

/** Whether somebody is signed in; if not, offers to sign in. */
export function checkFeePower(): boolean {
  const isLogin = !!GetSettings().isLogin
  if (!isLogin) toLogin()
  return isLogin
}

/** Goes on, unless the service refuses the member. It may have done so for a moment only: it is asked again. */
export const unlessRefused = <Result>(go: () => Result) =>
  useHomeStore().customerError ? whenKnown(getCustomerIndexInfo, go, () => false) : go()

export const toPageByUrl = (...target: Parameters<typeof navigateTo>) => unlessRefused(() => navigateTo(...target))
