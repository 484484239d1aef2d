import { reactive, toRefs } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { Validate12306TravelerLogin } from '@/common/endpoints/train/account12306'
import { Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { changeSettings } from '@/common/settings'
import { submitMixin } from '@/mixins/common/pageRequests'
import { keepCodeForm } from '@/mixins/signIn/keptForm'
import { objectionToCode, objectionToPhone } from '@/mixins/train/rail/codeFields'
import { railAdvice } from '@/mixins/train/rail/handOver'

/** The railway's check of the account with which an order was booked. */
export function RailPhoneVerificationPage() {
  const needPhone = Number(usePage().query.needPhone) === 1
  const { submit } = submitMixin()
  const state = reactive({ CaptchaCode: '', CaptchaPhone: '' })
  keepCodeForm(state, 'CaptchaCode')
  /** How to get the code. */
  const lines = railAdvice.take() ?? []

  async function send() {
    const { AccountNo } = await $request({ apiName: Validate12306TravelerLogin, params: { ...state } })
    changeSettings({ IsChangeRebuy: false, account12306: AccountNo })
  }

  async function verification() {
    const objection = (needPhone && objectionToPhone(state.CaptchaPhone)) || objectionToCode(state.CaptchaCode)
    if (objection) return Toast(objection)
    if (await submit(send, '核验中...')) navigateBack()
  }

  return reactive({ ...toRefs(state), needPhone, lines, verification })
}
