import { reactive, toRefs } from 'vue'
import { isDingTalkAtLeast, openDingTalkAuth } from '@/kit/phone/dingTalk'
import { navigateTo } from '@/kit/page'
import { configuredIds } from '@/common/addresses'
import { currentTime } from '@/common/calendar/date'
import { deployment } from '@/common/deployment'
import { GetJsApiConfig } from '@/common/endpoints/app/config'
import { SaveExtUserInfos } from '@/common/endpoints/member/profile'
import { globalData } from '@/common/globalData'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { entryOf, suppliers } from '@/common/members/supplierBind'

declare module '@/common/settings' {
  interface Settings {
    /** Midnight, in ms, of the day on which the member was last reminded to bind his Huazhu membership. */
    huaZhuPopupTimes?: number
  }
}

const signsInByCode = '1033'

/** What a home may do with partners: remind of a Huazhu membership, and ask DingTalk for the member's phone number. */
export function indexMixin() {
  const state = reactive({
    /** The `type` for the page's `ImagePopup`. */
    imagePopopType: 0,
    ddclientId: '',
  })

  function initHuaZhuPopup() {
    const today = currentTime().startOf('day').valueOf()
    if ((GetSettings().huaZhuPopupTimes ?? 1) >= today) return
    changeSettings({ huaZhuPopupTimes: today })
    state.imagePopopType = 1
  }

  function toRegisterMember() {
    const SupplierType = suppliers.huazhu
    globalData.bindHotelSupplierInfo = entryOf({ SupplierType, SupplierName: '华住', Phone: '', IsContrast: false, IsCooperation: true })
    navigateTo('/pages/my/bindAccount/bind')
  }

  const request = () => ({ clientId: state.ddclientId, ext: '{}', from: '' })

  async function oaConfigInit() {
    if (!deployment.dingTalkHosts.some(part => location.host.includes(part))) return
    const { corpId, TmpAuthCode, IsHasPhone } = GetSettings()
    const entry = corpId ? `corpid=${corpId}` : configuredIds().plantId === signsInByCode && `code=${TmpAuthCode}`
    const reply = await ask(GetJsApiConfig, { WebUrl: entry ? `${location.origin}/?${entry}` : '', CorpId: corpId })
    if (!GetResultState(reply)) return
    state.ddclientId = String(reply!.Result.ApiId)
    if (IsHasPhone || !isDingTalkAtLeast('6.0.10')) return

    const extraData = { ...request(), rpcScope: 'Contact.User.Read', fieldScope: 'Contact.User.mobile', type: 0 }
    const answer = await openDingTalkAuth({ path: 'pages/home/home', panelHeight: 'percent50', extraData }).catch(console.warn)
    if (answer?.status === 'ok' && answer.result?.authCode) await ask(SaveExtUserInfos, { AuthorizationCode: answer.result.authCode })
  }

  const cancelDDAuth = () => openDingTalkAuth({ path: 'pages/cancel/index', extraData: request() })

  return { ...toRefs(state), initHuaZhuPopup, toRegisterMember, oaConfigInit, cancelDDAuth }
}
