import { computed, reactive, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { Toast } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { pick } from '@/common/utils/pick'
import { accountNo } from '@/common/utils/text'
import { chosenRailAccount } from './handOver'
import { rememberedPassword } from './password'
import { railSignInMixin, type Trail } from './signIn'

/** The fields of a sign-in form, filled with the account chosen on the list, else with the last one. */
export function accountFields() {
  const chosen = chosenRailAccount.take()
  const { accountName, account12306, identityType } = GetSettings()
  // Whose account it is comes back after a reload, its secrets do not.
  const kept = draft('railAccount', (): { AccountName?: string, AccountNo?: string } => pick(form, ['AccountName', 'AccountNo']))()
  const prefilled = {
    AccountName: (chosen ? chosen.AccountName : accountName) ?? '',
    AccountNo: (chosen ? chosen.AccountNo : account12306) ?? '',
    AccountPwd: chosen?.Password ?? '',
    IdentityNo: chosen?.IdentityNo ?? '',
    ...kept,
  }
  const form = reactive({ ...prefilled })

  async function fillInPassword() {
    if (chosen) return
    prefilled.AccountPwd = await rememberedPassword(prefilled.AccountNo)
    if (form.AccountNo === prefilled.AccountNo) form.AccountPwd ||= prefilled.AccountPwd
  }

  /** One account's secrets are never sent for another. */
  function leaveAccount() {
    form.AccountNo = accountNo(form.AccountNo)
    if (form.AccountNo === prefilled.AccountNo) return
    for (const field of ['AccountPwd', 'IdentityNo'] as const) if (form[field] === prefilled[field]) form[field] = ''
  }

  return {
    form,
    identityType: Number(chosen ? chosen.IdentityType : identityType),
    isPwdChange: () => form.AccountPwd !== prefilled.AccountPwd,
    fillInPassword,
    leaveAccount,
  }
}

/** The sign-in of the popup and of the page. Only the popup asks for an agreement that is not ticked. */
export function loginFormMixin(caller: () => Trail & { OrderSerialNo?: string }) {
  const { form, isPwdChange, fillInPassword, leaveAccount } = accountFields()
  const { signIn } = railSignInMixin()
  const state = reactive({ isAgreed: true, isAskingAgreement: false })
  const canLogin = computed(() => !!form.AccountNo && !!form.AccountPwd && (state.isAgreed || caller().step === 'popup'))
  void fillInPassword()

  async function login() {
    if (!canLogin.value) return
    if (/[\u4E00-\u9FFF]/.test(form.AccountNo)) {
      form.AccountNo = ''
      return Toast('用户名禁止输入中文')
    }
    state.isAskingAgreement = !state.isAgreed
    if (!state.isAgreed) return
    const { AccountName, AccountNo, AccountPwd } = form
    const { OrderSerialNo, ...trail } = caller()
    const noCode = { CaptchaCode: '', CaptchaPhone: '' }
    await signIn({ AccountName, AccountNo, AccountPwd, ...noCode, IsPwdChange: isPwdChange(), OrderSerialNo }, trail)
  }

  function agreeAndLogin() {
    Object.assign(state, { isAgreed: true, isAskingAgreement: false })
    return login()
  }

  return reactive({ ...toRefs(state), form, canLogin, leaveAccount, login, agreeAndLogin })
}
export type LoginForm = ReturnType<typeof loginFormMixin>
