import { reactive, toRefs } from 'vue'
import { navigateBack, navigateTo, usePage } from '@/kit/page'
import type { Envelope } from '@/common/endpoint'
import { CheckPhoneIsRegister, HouseKeeperRegister } from '@/common/endpoints/signIn/register'
import { agrees, Toast } from '@/common/feedback'
import { signInByForm } from '@/common/members/login'
import { $request } from '@/common/request'
import { useCommonStore } from '@/common/store/common'
import { checkPassword } from '@/common/utils/text'
import { submitMixin } from '@/mixins/common/pageRequests'
import { checkedCode, keptCode } from '@/mixins/signIn/checkedCode'
import { keepFields } from '@/mixins/signIn/keptForm'
import { pictureCodeMixin } from '@/mixins/signIn/pictureCode'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'
import { startMixin } from '@/mixins/signIn/start'

/** Asks for the new enterprise and the phone number of its first member. */
export function RegisterStep1Page() {
  const state = reactive({ companyName: '', phoneValue: '', inviterPhone: '' })
  keepFields(state, 'companyName', 'phoneValue', 'inviterPhone')
  const { submit } = submitMixin()

  async function nextStep() {
    const { companyName, phoneValue: phone, inviterPhone } = state
    if (!companyName) return Toast('请输入企业名称')
    if (!isPhoneValid(phone)) return
    let isFree = false
    if (!await submit(async () => { isFree = await isPhoneFree(phone) }, '验证中...')) return
    if (isFree) return navigateTo('/pages/loginAndRegister/register/register2', { phone, companyName, inviterPhone })
    const confirm = await agrees(`手机号${phone}已注册，请更换或直接登录`, '直接登录', '更换号码')
    if (confirm) navigateBack()
  }

  return reactive({ ...toRefs(state), nextStep })
}

async function isPhoneFree(phone: string) {
  try {
    await $request({ apiName: CheckPhoneIsRegister, params: { phone } })
    return false
  }
  catch (reply) {
    if ((reply as Envelope | null | undefined)?.Code === '0001') return true
    throw reply
  }
}

/** Sends an SMS code to the number, after a captcha. */
export function RegisterStep2Page() {
  const { phone = '', companyName = '', inviterPhone = '' } = usePage().query
  const state = reactive({ code: '' })
  const picture = pictureCodeMixin()
  const sms = smsCodeMixin(2, () => phone, { form: state, code: 'code', more: () => picture.pictureFields('请输入图形验证码') })

  function nextStep() {
    const { code } = state
    if (!code) return Toast('请输入短信验证码')
    checkedCode.put(code)
    navigateTo('/pages/loginAndRegister/register/register3', { phone, companyName, inviterPhone })
  }

  return reactive({ ...picture, ...sms, ...toRefs(state), phone, nextStep })
}

/** Registers the enterprise; its first member is signed in and comes to his home. */
export function RegisterStep3Page() {
  const { phone = '', companyName = '', inviterPhone = '' } = usePage().query
  const code = keptCode()
  const state = reactive({ name: '', password: '' })
  keepFields(state, 'name')
  const start = startMixin()
  const { submit } = submitMixin()
  const beginSignIn = signInByForm()

  async function register() {
    const { name, password } = state
    if (!code) return Toast('请先获取验证码')
    if (!name) return Toast('请输入真实姓名')
    if (!checkPassword(password)) return Toast('密码长度必须在6-16位中')
    const params = {
      phone,
      code,
      CustomerName: name,
      CompanyName: companyName,
      password,
      passwordA: password,
      CompanyNature: '' as const,
      InviterPhone: inviterPhone,
      AgentPlatId: useCommonStore().agentPlatId,
    }
    await submit(async () => {
      const takeOverAccounts = beginSignIn()
      const { MemberId, Token, IsApprover, IsTripManage } = await $request({ apiName: HouseKeeperRegister, params })
      // The enterprise's id comes only with what the home asks for.
      takeOverAccounts([{ EnterpriseId: 0, EnterpriseName: companyName, MemberId, MemberName: name, Token }], {
        phone,
        IsApprover,
        IsManage: IsTripManage ? 1 : 0,
      })
      await start.getEnterpriseBonusPintsOpenStatus('注册成功')
    }, '注册中...')
  }

  return reactive({ ...toRefs(state), register })
}
