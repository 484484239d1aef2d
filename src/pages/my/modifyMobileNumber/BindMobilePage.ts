import { reactive, toRefs } from 'vue'
import { navigateBack } from '@/kit/page'
import { BindingCustomerMobile } from '@/common/endpoints/member/profile'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { checkPhone } from '@/common/utils/text'
import { submitMixin } from '@/mixins/common/pageRequests'
import { smsCodeMixin } from '@/mixins/signIn/smsCode'

/** Binds a mobile number to the account, for good. */
export function BindMobilePage() {
  const state = reactive({ phone: '', smsCode: '' })
  const sms = smsCodeMixin(8, () => state.phone, { form: state, code: 'smsCode', sendText: '发送验证码' })
  const { submit } = submitMixin()

  async function bind() {
    if (!checkPhone(state.phone)) return Toast('请输入正确的手机号')
    if (state.smsCode.length !== 4) return Toast('请输入正确的验证码')
    const isBound = await submit(async () => {
      const { Data } = await $request({ apiName: BindingCustomerMobile, params: { Mobile: state.phone, Code: state.smsCode } })
      if (!Data?.IsSuccess) throw { Msg: Data?.ErrMsg }
    })
    if (!isBound) return
    Toast('绑定成功')
    navigateBack()
  }

  return reactive({ ...sms, ...toRefs(state), bind })
}
