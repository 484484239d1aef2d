import { reactive, toRefs } from 'vue'
import { navigateTo, onLoad, reLaunch, usePage } from '@/kit/page'
import { ForgetPasswordCheck, ForgetPasswordSetPassword } from '@/common/endpoints/signIn/password'
import { CheckPhoneIsRegister } from '@/common/endpoints/signIn/register'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { checkPassword } from '@/common/utils/text'
import { submitMixin } from '@/mixins/common/pageRequests'
import { checkedCode, keptCode } from '@/mixins/signIn/checkedCode'
import { keepFields } from '@/mixins/signIn/keptForm'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'

/** Asks whose password has been forgotten. */
export function ResetPasswordStep1Page() {
  const state = reactive({ phoneValue: '' })
  keepFields(state, 'phoneValue')
  const { submit } = submitMixin()

  async function nextStep() {
    const params = { phone: state.phoneValue }
    if (!isPhoneValid(params.phone)) return
    if (await submit(() => $request({ apiName: CheckPhoneIsRegister, params }), '验证中...'))
      navigateTo('/pages/loginAndRegister/resetPassword/resetPassword2', params)
  }

  return reactive({ ...toRefs(state), nextStep })
}

/** Verifies the phone number with an SMS code, which is sent on opening. */
export function ResetPasswordStep2Page() {
  const { phone = '' } = usePage().query
  const state = reactive({ code: '' })
  const sms = smsCodeMixin(3, () => phone, { form: state, code: 'code' })
  const { submit } = submitMixin()
  onLoad(sms.sendFirstCode)

  async function nextStep() {
    const params = { phone, code: state.code }
    if (!params.code) return Toast('请输入短信验证码')
    if (!await submit(() => $request({ apiName: ForgetPasswordCheck, params }), '验证中...')) return
    Toast('验证成功')
    checkedCode.put(params.code)
    navigateTo('/pages/loginAndRegister/resetPassword/resetPassword3', { phone })
  }

  return reactive({ ...sms, ...toRefs(state), phone, nextStep })
}

/** Sets the new password, with the code that proved the number. */
export function ResetPasswordStep3Page() {
  const { phone = '' } = usePage().query
  const code = keptCode()
  const state = reactive({ password: '' })
  const { submit } = submitMixin()

  async function reset() {
    const { password } = state
    if (!password) return Toast('请输入新密码')
    if (!checkPassword(password)) return Toast('密码长度必须在6-16位中')
    const params = { phone, code, Password: password, PasswordA: password }
    if (!await submit(() => $request({ apiName: ForgetPasswordSetPassword, params }), '修改中...')) return
    Toast('修改成功')
    reLaunch('/pages/loginAndRegister/login/login')
  }

  return reactive({ ...toRefs(state), reset })
}
