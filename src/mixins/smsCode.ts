import { reactive, toRefs } from 'vue'
import { pageTimers } from '@/kit/timers'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import { Toast } from '@/common/feedback'
import { ask, GetResultState } from '@/common/request'
import { checkPhone } from '@/common/utils/text'

/** 1 sign-in, 2 enterprise registration, 3 password reset */
type SendType = 1 | 2 | 3

export function isPhoneValid(phone: string): boolean {
  if (!phone) Toast('请输入手机号')
  else if (!checkPhone(phone)) Toast('请输入正确的手机号')
  else return true
  return false
}

/** The button that sends an SMS code and counts down until it may send another. */
export function smsCodeMixin(sendtype: SendType, phone: () => string) {
  const timers = pageTimers()
  const state = reactive({
    sendText: '获取验证码',
    isShowSend: true,
    count: 0,
    isSending: false,
  })

  async function sendCode() {
    if (state.isSending || !isPhoneValid(phone())) return
    state.isSending = true
    const reply = await ask(b2bEndpoints.SendVerificationCode, { phone: phone(), sendtype })
    state.isSending = false
    if (!GetResultState(reply)) return Toast(reply ? reply.Msg : '网络异常，请检查网络')
    countDown()
    Toast('发送成功')
  }

  function countDown() {
    if (!state.isShowSend) return
    Object.assign(state, { count: 60, isShowSend: false })
    const timer = timers.every(1000, () => {
      if (state.count > 0) return void state.count--
      Object.assign(state, { sendText: '重新发送', isShowSend: true })
      timers.stop(timer)
    })
  }

  return { ...toRefs(state), sendCode }
}
