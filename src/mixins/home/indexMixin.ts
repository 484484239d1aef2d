import { reactive, toRefs } from 'vue'
import { isDingTalkAtLeast, openDingTalkAuth } from '@/kit/phone/dingTalk'
import { currentPage, usePage } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { currentTime } from '@/common/calendar/date'
import { deployment } from '@/common/deployment'
import { GetJsApiConfig } from '@/common/endpoints/app/config'
import { SaveExtUserInfos } from '@/common/endpoints/member/profile'
import { askForMember, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'

declare module '@/common/settings' {
  interface Settings {
    /** Midnight, in ms, of the day on which the member was last reminded to bind his Huazhu membership. */
    huaZhuPopupTimes?: number
  }
}

const signsInByCode = '1033'

/** What a home may do with partners: remind of a Huazhu membership, and ask DingTalk for the member's phone number. */
export function indexMixin() {
  const page = usePage()
  const state = reactive({
    /** The `type` of the page's `ImagePopup`. */
    imagePopopType: 0,
    ddclientId: '',
  })

  function initHuaZhuPopup() {
    const today = currentTime().startOf('day').valueOf()
    if ((GetSettings().huaZhuPopupTimes ?? 1) >= today) return
    changeSettings({ huaZhuPopupTimes: today })
    state.imagePopopType = 1
  }

  const toRegisterMember = () => import('@/common/members/supplierBind').then(({ toBindHuazhu }) => toBindHuazhu())

  /** What the member answers there; nothing when DingTalk fails, which is no matter of his. */
  const openAuth = (path: string, panelHeight?: string, fields?: object) => openDingTalkAuth({
    path,
    panelHeight,
    extraData: { clientId: state.ddclientId, ext: '{}', from: '', ...fields },
  }).catch(console.warn)

  async function oaConfigInit() {
    if (!deployment.dingTalkHosts.some(part => location.host.includes(part))) return
    const { corpId, TmpAuthCode } = GetSettings()
    const entry = corpId ? `corpid=${corpId}` : configuredIds().plantId === signsInByCode && `code=${TmpAuthCode}`
    const reply = await askForMember(GetJsApiConfig, { WebUrl: entry ? `${location.origin}/?${entry}` : '', CorpId: corpId })
    if (!GetResultState(reply)) return
    state.ddclientId = String(reply!.Result.ApiId)
    if (GetSettings().IsHasPhone || !isDingTalkAtLeast('6.0.10') || currentPage() !== page) return

    const scope = { rpcScope: 'Contact.User.Read', fieldScope: 'Contact.User.mobile', type: 0 }
    const { status, result } = await openAuth('pages/home/home', 'percent50', scope) ?? {}
    if (status === 'ok' && result?.authCode) await askForMember(SaveExtUserInfos, { AuthorizationCode: result.authCode })
  }

  return {
    ...toRefs(state),
    initHuaZhuPopup,
    toRegisterMember,
    oaConfigInit,
    cancelDDAuth: () => openAuth('pages/cancel/index'),
  }
}
