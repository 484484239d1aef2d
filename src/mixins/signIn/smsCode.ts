import { reactive, toRefs } from 'vue'
import { covering } from '@/kit/cover'
import { draft } from '@/kit/draft'
import { pageTimers } from '@/kit/timers'
import { stamp } from '@/common/clock'
import { wordOf } from '@/common/endpoint'
import { SendVerificationCode, type SmsCodeParams } from '@/common/endpoints/signIn/codes'
import { Toast } from '@/common/feedback'
import { ask, GetResultState } from '@/common/request'
import { checkPhone } from '@/common/utils/text'
import { keepCodeForm } from './keptForm'

/** 1 sign-in, 2 enterprise registration, 3 password reset, 5 a supplier's membership, 8 a new mobile number */
type SendType = 1 | 2 | 3 | 5 | 8

export function isPhoneValid(phone: string, name = '手机号'): boolean {
  if (!phone) Toast(`请输入${name}`)
  else if (!checkPhone(phone)) Toast(`请输入正确的${name}`)
  else return true
  return false
}

interface SmsCodeOptions<Form> {
  /** What the user enters, which he finds again after reading the SMS in another app. */
  form: Form & { password?: never }
  /** Its field for the code. */
  code: keyof Form & string
  /** Tells two forms of one page apart. */
  name?: string
  endpoint?: typeof SendVerificationCode
  phoneName?: string
  /** What the button says until the first code has been sent. */
  sendText?: string
  /** Further request fields; undefined when they are incomplete, which the user has already been told. */
  more?: () => Partial<SmsCodeParams> | undefined
}

/** What the field for the code shows and does. */
export interface SmsSender {
  sendText: string
  isShowSend: boolean
  /** Seconds left until the next code. */
  count: number
  isSending: boolean
  /** Whether a code is on its way to the phone. */
  sendCode(): Promise<boolean>
}

/** Sends an SMS code, and counts down until it may send another. */
export function smsCodeMixin<Form extends object>(
  sendtype: SendType,
  phone: () => string,
  { form, code, name = 'sms', endpoint = SendVerificationCode, phoneName, sendText = '获取验证码', more = () => ({}) }: SmsCodeOptions<Form>,
) {
  const timers = pageTimers()
  const state = reactive({
    sendText,
    isShowSend: true,
    count: 0,
    isSending: false,
  })
  keepCodeForm(form, code, name)
  let sentAt: number | undefined = draft(`${name} sentAt`, () => sentAt)()
  if (sentAt) countDown(sentAt)

  async function sendCode(): Promise<boolean> {
    if (state.isSending || !isPhoneValid(phone(), phoneName)) return false
    const fields = more()
    if (!fields) return false
    state.isSending = true
    // Signing in shows no overlay, so that the user can keep filling in the form.
    const send = () => ask(endpoint, { phone: phone(), sendtype, ...fields })
    const reply = await (sendtype === 1 ? send() : covering(send, '发送中...'))
    state.isSending = false
    const isSent = GetResultState(reply)
    if (isSent && state.isShowSend) countDown(sentAt = stamp())
    Toast(isSent ? '发送成功' : reply ? wordOf(reply) : '网络异常，请检查网络')
    return isSent
  }

  function countDown(start: number) {
    state.isShowSend = false
    const timer = timers.every(1000, count)
    count()
    function count() {
      // Counts by the clock, since timers pause while the user reads the SMS in another app.
      const left = 60 - Math.round((stamp() - start) / 1000)
      if (left >= 0) return void (state.count = left)
      Object.assign(state, { sendText: '重新发送', isShowSend: true })
      timers.stop(timer)
    }
  }

  return {
    ...toRefs(state),
    sendCode,
    /** For a page that asks for a code by itself, but not again when the app has been ended meanwhile. */
    sendFirstCode: async () => !!sentAt || sendCode(),
  }
}
