import { reactive, toRefs } from 'vue'
import { awaitedUser, forgetParameter, onLoad, onShow, pages, type Query, redirectTo, usePage } from '@/kit/page'
import { isSpecialPlat } from '@/common/addresses'
import { deployment } from '@/common/deployment'
import { isSameId } from '@/common/endpoint'
import { GetCustomerInfoByToken } from '@/common/endpoints/signIn/login'
import { Toast } from '@/common/feedback'
import { signInByForm, takeOverAccounts } from '@/common/members/login'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState, messageOf, signInOver } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { singleSignOn } from '@/mixins/common/initialize'
import { getPlatInfo, leaveChannel, startMixin } from '@/mixins/signIn/start'

/** Decides where the user goes: through a channel, by a back-office token or a partner's code, home, or to the login page. */
export function StartPage() {
  const page = usePage()
  const start = startMixin()
  const store = useCommonStore()
  const beginSignIn = signInByForm()
  const state = reactive({ errorMsg: '', isStarting: false })
  let query: Query = {}

  async function begin() {
    if (state.isStarting) return
    Object.assign(state, { isStarting: true, errorMsg: '' })
    const platInfo = await getPlatInfo()
    state.isStarting = false
    if (!platInfo) state.errorMsg = '暂时连接不上服务，请稍后重试'
    else if (!judgeQuvexEnter()) await (query.backlogintoken ? checkCustomer(query.backlogintoken) : signOn())
  }

  /** A visitor of the Quvex channel is taken in with the channel's account, or with his own from an earlier visit. */
  function judgeQuvexEnter(): boolean {
    const { RefId, traceId } = query
    const { quvexEnterpriseId, quvexMemberId, quvexMemberName, quvexToken, quvexAppkey, quvexRefId } = deployment
    if (!traceId || !quvexMemberId || !isSameId(RefId, quvexRefId)) {
      // Whoever only signs in again goes on with what he has begun there.
      if (GetSettings().isLogin || !awaitedUser()) leaveChannel()
      return false
    }
    const { phone, EnterpriseId, EnterpriseName, IsManager, MemberId, MemberName, Token } = store.QuvexUserInfo
    const channel = {
      EnterpriseId: quvexEnterpriseId,
      EnterpriseName: '渠道-Quvex',
      IsManager: false,
      MemberId: quvexMemberId,
      MemberName: quvexMemberName,
      Token: quvexToken,
    }
    const own = { EnterpriseId, EnterpriseName, IsManager, MemberId, MemberName, Token } as typeof channel
    takeOverAccounts([{ ...(phone ? own : channel), PlatId: '1005', RefId: quvexRefId }], { RefId: quvexRefId })
    store.setQuvexUserInfo({ QuvexTraceId: traceId, appkey: quvexAppkey })
    void start.getEnterpriseBonusPintsOpenStatus()
    return true
  }

  async function checkCustomer(BackLoginToken: string) {
    const signIn = beginSignIn()
    const reply = await ask(GetCustomerInfoByToken, { BackLoginToken })
    if (!reply) return void (state.errorMsg = refusalText(null))
    forgetParameter('backlogintoken')
    const accounts = reply.Data?.Customers?.map(account => ({ EnterpriseId: 0, EnterpriseName: '', MemberName: '', ...account }))
    const isSignedIn = GetResultState(reply) && signIn(accounts)
    await checkLogin(isSignedIn ? '' : messageOf(reply))
  }

  async function signOn() {
    const refusal = await singleSignOn().then(() => '', (refusal: unknown) => refusal)
    // Whoever was signed in before may be somebody else.
    if (refusal === null) state.errorMsg = refusalText(null)
    // An undefined refusal means that another page already tells the user why to wait.
    else if (refusal !== undefined) await checkLogin(refusal ? refusalText(refusal) : '')
  }

  async function checkLogin(message = '') {
    if (!pages.includes(page)) return
    // Whoever was signed in before may be somebody else.
    if (GetSettings().isLogin && !(message && isSpecialPlat())) return start.getEnterpriseBonusPintsOpenStatus(message)
    // Within another platform's app there is no other way in. But whoever closes it loses the page that waits for him.
    if (isSpecialPlat() && (message || !awaitedUser())) return void (state.errorMsg = message || signInOver)
    redirectTo('/pages/loginAndRegister/login/login')
    Toast(message)
  }

  onLoad((launchQuery) => {
    query = launchQuery
    return begin()
  })
  // Back from the network-error page.
  onShow(() => state.errorMsg ? begin() : undefined)

  return reactive({ ...toRefs(state), begin })
}
