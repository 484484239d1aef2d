import { reactive, toRefs } from 'vue'
import { dingTalkAuthCode } from '@/kit/dingTalk'
import { service } from '@/common/addresses'
import { GetQueryString } from '@/common/app'
import { deployment } from '@/common/deployment'
import { b2bEndpoints } from '@/common/endpoints/b2b'
import { Confirm, HideLoading, Loading } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { type CodeLogin, temporaryCodeLogin } from '@/common/login'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'

/** The service's phone number and its clock. */
export function initBaseData() {
  void ask(b2bEndpoints.GetServerPhone, {}, true).then((reply) => {
    changeSettings({ ServerPhone: GetResultState(reply) ? reply!.ServerPhone : deployment.servicePhone })
  })
  void ask(b2bEndpoints.GetSystemTime, {}, true).then((reply) => {
    if (!GetResultState(reply)) return
    const now = new Date(reply!.Now.replaceAll('-', '/'))
    Object.assign(globalData, { SystemTime: now, LocalTime: now, clockLag: now.getTime() - Date.now() })
  })
}

/** Signs a user in with the code that a partner platform put into the page's address. */
export function initializeMixin() {
  const state = reactive({
    loginType: 0,
    refId: '',
  })

  async function singleSignOn(onDone: (message?: string) => void, onSignedIn: () => void = Loading): Promise<void> {
    const parameter = (name: string) => GetQueryString(name) ?? ''
    state.refId = parameter('RefId')
    const ticket = parameter('ticket')
    const corpId = parameter('corpid') || parameter('corpId')
    let code = parameter('ekbCode') || ticket || parameter('code')
    if (corpId) {
      state.loginType = 5
      try {
        code = await dingTalkAuthCode(corpId)
      }
      catch {
        HideLoading()
        const { confirm } = await Confirm('', '钉钉授权没有成功，请重试', '重试', '取消', true)
        return confirm ? singleSignOn(onDone, onSignedIn) : undefined
      }
    }

    const { TmpAuthCode: lastCode, isLogin, ...settings } = GetSettings()
    let enterpriseId = settings.EnterpriseId ?? 0
    const temporaryCode = parameter('TmpAuthCode')
    if (temporaryCode) {
      code = temporaryCode
      state.loginType = 3
      if (!ticket) enterpriseId = 0
    }
    if (!code || code === lastCode) return isLogin ? onSignedIn() : undefined

    const login: CodeLogin = { TmpAuthCode: code, type: 0, CorpId: corpId }
    if (enterpriseId > 0 && !state.loginType) {
      state.loginType = 4
      login.EnterpriseId = enterpriseId
    }
    if ((Number(service.plantId) === 1033 && !enterpriseId) || parameter('state') === 'feishu') state.loginType = 5
    if (parameter('idm') === '1') state.loginType = 7
    if (ticket && state.refId !== deployment.ticketLoginRefId) {
      state.loginType = 8
      login.EnterpriseId = enterpriseId
    }
    login.type = state.loginType
    changeSettings(record => Object.assign(record, { TmpAuthCode: code, EnterpriseId: 0, corpId, MemberInfo: record.MemberInfo ?? {} }))
    await temporaryCodeLogin(login, onDone, onDone)
  }

  return { ...toRefs(state), singleSignOn }
}
