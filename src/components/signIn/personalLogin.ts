import { reactive, toRefs } from 'vue'
import { LoginV2 } from '@/common/endpoints/signIn/login'
import { Toast } from '@/common/feedback'
import { signInByForm } from '@/common/members/login'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'

/** What a visitor of a booking channel has typed to sign in. */
export interface TypedLogin {
  phoneValue: string
  code: string
}

/** Takes a visitor's number and code. As a popup it signs him in by itself; else it hands them to its page. */
export function personalLogin(isPopup: boolean, onLogin: (typed?: TypedLogin) => void) {
  const form = reactive({ phoneValue: '', code: '', isAgreeCheck: false })
  const state = reactive({ ...toRefs(form), isBusy: false })
  const sms = smsCodeMixin(1, () => form.phoneValue, { form, code: 'code', name: 'panel' })
  const beginSignIn = signInByForm()

  async function handelLoginRegister() {
    const { phoneValue, code } = state
    if (!isPhoneValid(phoneValue)) return
    if (!code) return Toast('请输入验证码')
    if (!state.isAgreeCheck) return Toast('请阅读并同意服务协议及隐私政策！')
    if (!isPopup) return onLogin({ phoneValue, code })
    if (state.isBusy) return
    state.isBusy = true
    try {
      await signIn(phoneValue, code, beginSignIn())
      onLogin()
    }
    finally {
      state.isBusy = false
    }
  }

  return reactive({ ...sms, ...toRefs(state), handelLoginRegister })
}

async function signIn(phone: string, code: string, takeOverAccounts: ReturnType<ReturnType<typeof signInByForm>>) {
  const { Customers } = await $request({ apiName: LoginV2, params: { phone, password: '', type: 1, code } })
  if (!takeOverAccounts(Customers, { phone })) throw { Msg: '登录失败，请稍后再试' }
  // From now on the channel uses the visitor's own account.
  useCommonStore().setQuvexUserInfo({ ...Customers![0], phone })
}
