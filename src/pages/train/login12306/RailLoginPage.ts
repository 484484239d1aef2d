import { reactive, toRefs } from 'vue'
import { usePage } from '@/kit/page'
import { codeWanted } from '@/common/endpoints/train/account12306'
import { Toast } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { certificateNo } from '@/common/utils/text'
import { keepCodeForm } from '@/mixins/signIn/keptForm'
import { bookedTrain } from '@/mixins/train/handOver'
import { objectionToCode, objectionToPhone } from '@/mixins/train/rail/codeFields'
import { accountFields } from '@/mixins/train/rail/loginForm'
import { railSignInMixin } from '@/mixins/train/rail/signIn'

export const IdentityTypes = [
  { id: 1, title: '中国居民身份证' },
  { id: 2, title: ' 护照' },
  { id: 9, title: ' 港澳居民来往内地通行证' },
  { id: 10, title: '台湾居民来往大陆通行证' },
  { id: 11, title: '港澳台居民居住证' },
  { id: 12, title: '外国人永久居留身份证' },
]

/** The older sign-in: it asks for a certificate too, takes the railway's code itself and remembers no password. */
export function RailLoginPage() {
  const { frompage = '', code, msg = '', needPhone } = usePage().query
  const { form, identityType, isPwdChange, leaveAccount } = accountFields()
  const { signIn } = railSignInMixin()
  const redirectUrl = GetSettings().login12306_redirectUrl
  const ticket = bookedTrain.take()
  const NeedCode = code === codeWanted
  const state = reactive({
    IdentityTypeIndex: Math.max(IdentityTypes.findIndex(({ id }) => id === identityType), 0),
    CaptchaCode: '',
    CaptchaPhone: '',
    NeedCode,
    NeedPhone: NeedCode && Number(needPhone) === 1,
    errorMsg: NeedCode ? msg : '',
    agreeBind: true,
  })
  keepCodeForm(state, 'CaptchaCode')

  const firstObjection = () => (!form.AccountNo && '请输入用户名')
    || (!form.AccountPwd && '请输入密码')
    || (!form.IdentityNo && '请输入证件号码')
    || (state.NeedCode && objectionToCode(state.CaptchaCode))
    || (state.NeedPhone && objectionToPhone(state.CaptchaPhone))
    || (!state.agreeBind && '请阅读并同意账户授权协议')

  async function login() {
    const objection = firstObjection()
    if (objection) return Toast(objection)
    const { CaptchaCode, CaptchaPhone } = state
    const IdentityType = IdentityTypes[state.IdentityTypeIndex]!.id
    state.NeedCode = false
    await signIn(
      { ...form, IdentityNo: certificateNo(form.IdentityNo), CaptchaCode, CaptchaPhone, IdentityType, IsPwdChange: isPwdChange() },
      { step: 'olderPage', source: frompage, redirectUrl, ticket },
      (outcome, { Msg = '', IsNeedPhone }) => {
        if (outcome === 'code') Object.assign(state, { errorMsg: Msg, NeedCode: true, NeedPhone: !!IsNeedPhone })
        if (outcome === 'refused') state.CaptchaCode = ''
      },
    )
  }

  return reactive({ ...toRefs(state), form, leaveAccount, login })
}
