import { reactive, ref, toRefs } from 'vue'
import { draft } from '@/kit/draft'
import { usePage } from '@/kit/page'
import { phone } from '@/kit/phone'
import { Toast } from '@/common/feedback'
import { GetSettings } from '@/common/settings'
import { $permissionManager } from '@/common/utils/permission'
import { keepCodeForm } from '@/mixins/signIn/keptForm'
import { bookedTrain } from '@/mixins/train/handOver'
import { objectionToCode, objectionToPhone } from '@/mixins/train/rail/codeFields'
import { loginFormMixin } from '@/mixins/train/rail/loginForm'
import { rememberedPassword } from '@/mixins/train/rail/password'
import { railSignInMixin } from '@/mixins/train/rail/signIn'

/** Both pages may lead to an order form. */
function beforeOrderForm() {
  const { ispoint, bookType } = usePage().query
  return { ispoint: Number(ispoint) || 0, bookType: Number(bookType) || 0, ticket: bookedTrain.take() }
}

export function Login12306Page() {
  const { frompage = '' } = usePage().query
  const booking = beforeOrderForm()
  return loginFormMixin(() => ({ step: 'page', source: frompage, ...booking }))
}

export function ValidLogin12306Page() {
  const { source = '', OrderSerialNo = '0', ...signingIn } = usePage().query
  // Without one, whoever is signed in proves himself, also after the end of his session here.
  const { accountName = '', account12306 = '' } = GetSettings()
  const { AccountName = accountName, AccountNo = account12306 } = signingIn
  const account: { AccountName: string, AccountNo: string } = draft('railAccount', () => account)() ?? { AccountName, AccountNo }
  const booking = beforeOrderForm()
  const { signIn } = railSignInMixin()
  const state = reactive({ phoneNumber: '', validCode: '' })
  keepCodeForm(state, 'validCode')
  /** A browser remembers it no longer than it runs the app. Undefined until it is missing. */
  const typedPassword = ref<string>()

  async function sendSms() {
    if (!await $permissionManager.requestApplicationPermission('sendSMS')) return
    await phone.openAddress(`sms:12306${phone.system === 'iOS' ? '&' : '?'}body=666`).catch(() => Toast('无法打开短信，请手动发送666至12306'))
  }

  async function verify() {
    const { validCode: CaptchaCode, phoneNumber: CaptchaPhone } = state
    const objection = objectionToCode(CaptchaCode) ?? objectionToPhone(CaptchaPhone)
    if (objection) return Toast(objection)
    const AccountPwd = typedPassword.value || await rememberedPassword(account.AccountNo)
    if (!AccountPwd) {
      typedPassword.value = ''
      return Toast('请输入密码')
    }
    await signIn({ ...account, AccountPwd, CaptchaCode, CaptchaPhone, OrderSerialNo }, { step: 'sms', source, ...booking })
  }

  return reactive({ ...toRefs(state), typedPassword, sendSms, verify })
}
