import { reactive, toRefs } from 'vue'
import { onReady, onShow, pages, reLaunch, stepsToOwnPage, usePage } from '@/kit/page'
import { callPhone, SetBarTitle } from '@/common/app'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { Login } from '@/common/endpoints/signIn/login'
import { bindMemberApi, type OfficialAccountVisitor } from '@/common/endpoints/signIn/officialAccount'
import { Confirm, Toast } from '@/common/feedback'
import { awaitedFirst, enterprisesOf, signInByForm } from '@/common/members/login'
import { $request, ask, GetResultState } from '@/common/request'
import { $Sensors } from '@/common/analytics/sensors'
import { type Account, GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { submitMixin } from '@/mixins/common/pageRequests'
import { isInOfficialAccount, knowVisitor } from '@/mixins/signIn/officialAccount'
import { isPhoneValid, smsCodeMixin } from '@/mixins/signIn/smsCode'
import { getPlatInfo, startMixin } from '@/mixins/signIn/start'

/** Signs a member in with an SMS code, or binds his accounts to a WeChat official account. */
export function LoginPage() {
  const page = usePage()
  const store = useCommonStore()
  const start = startMixin({ isChannelVisit: () => !!store.QuvexTraceId })
  const form = reactive({ phoneValue: '', code: '', isAgreeCheck: false })
  const state = reactive({
    ...toRefs(form),
    showAgreementBox: false,
    /** Binding mode: the page runs in a WeChat official account. */
    isWechatGZH: false,
  })
  const sms = smsCodeMixin(1, () => form.phoneValue, { form, code: 'code' })

  onReady(async () => {
    // A link may open this page first of all.
    if (!store.enterpriseInfo.agentAppName) await getPlatInfo()
  })
  onShow(async () => {
    state.isWechatGZH = await isInOfficialAccount()
    if (!state.isWechatGZH) return
    SetBarTitle('绑定Norvant账号')
    await knowVisitor()
  })

  function login() {
    if (!isPhoneValid(state.phoneValue)) return
    if (!state.code) return Toast('请输入验证码')
    if (!state.isAgreeCheck) state.showAgreementBox = true
    else return loginApi()
  }

  function finallyLogin() {
    state.isAgreeCheck = true
    return loginApi()
  }

  /** Signs in with what was typed into the channel's panel. */
  function personalLogin(typed: { phoneValue: string, code: string }) {
    Object.assign(state, typed)
    return loginApi()
  }

  const { submit } = submitMixin()
  const beginSignIn = signInByForm()
  const loginApi = () => submit(signIn, state.isWechatGZH ? '绑定中...' : '登录中...')

  const typed = () => state.phoneValue + state.code
  /** Who has signed in to be bound. His code is spent, also when the binding fails. */
  let unbound: { typed: string, accounts: Account[] } | undefined

  async function signIn() {
    if (unbound?.typed === typed()) return bind(unbound.accounts)
    const takeOverAccounts = beginSignIn()
    const reply = await ask(Login, {
      phone: state.phoneValue,
      type: 1,
      password: '',
      code: state.code,
      ...(store.QuvexTraceId && { MemberId: store.QuvexAppkey }),
    })
    const accounts = await awaitedFirst(reply?.Customers)
    if (GetResultState(reply) && takeOverAccounts(accounts, { phone: state.phoneValue })) return enter(accounts)
    if (!reply) throw null
    const reason = (!GetResultState(reply) && reply.Msg) || '登录失败，请稍后再试'
    if (!state.isWechatGZH) throw { Msg: reason }
    const { confirm } = await Confirm('绑定失败', `${reason}。如需帮助，可联系客服${deployment.servicePhone}。`, '联系客服', '取消', true)
    if (confirm) await callPhone(deployment.servicePhone)
  }

  async function enter(accounts: Account[]) {
    if (state.isWechatGZH) return bind(enterprisesOf(GetSettings()))
    const { platId, Version } = GetSettings()
    $Sensors.login({ ...accounts[0]!, PlatId: platId, Version })
    await start.getEnterpriseBonusPintsOpenStatus()
  }

  async function bind(thirdBindUsers: Account[]) {
    unbound = { typed: typed(), accounts: thirdBindUsers }
    void getPlatInfo()
    const { appId, openId } = await $dataManager.getCacheData<OfficialAccountVisitor>('_wx_gzh_') ?? {}
    await $request({ apiName: bindMemberApi, params: { appId, openId, thirdBindUsers } })
    if (!pages.includes(page)) return
    // What he was writing when his session ended waits for him.
    if (stepsToOwnPage()) return start.getEnterpriseBonusPintsOpenStatus('账号绑定成功')
    $dataManager.setMemoryData('token', thirdBindUsers[0]!.Token)
    reLaunch('/pages/loginAndRegister/wechatBind/index?pageType=1')
  }

  return reactive({ ...sms, ...toRefs(state), login, finallyLogin, personalLogin })
}
