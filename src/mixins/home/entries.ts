import { navigateTo } from '@/kit/page'
import { isSpecialPlat } from '@/common/addresses'
import { Toast } from '@/common/feedback'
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

/** Opens a page, unless the service refuses the member. */
export function toPageByUrl(...target: Parameters<typeof navigateTo>) {
  const { customerError } = useHomeStore()
  if (customerError) Toast(customerError)
  else navigateTo(...target)
}
