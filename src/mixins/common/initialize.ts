import { currentPage, type OpenPage, pages, renew } from '@/kit/page'
import { dingTalkAuthCode } from '@/kit/phone/dingTalk'
import { configuredIds, isSpecialPlat } from '@/common/addresses'
import { GetQueryString } from '@/common/app'
import { inChannel } from '@/common/channels'
import { deployment } from '@/common/deployment'
import { isSameId } from '@/common/endpoint'
import { GetServerPhone } from '@/common/endpoints/app/config'
import { inform } from '@/common/feedback'
import { globalData } from '@/common/globalData'
import { askServiceClock } from '@/common/launch'
import { type CodeLogin, temporaryCodeLogin } from '@/common/members/login'
import { forgetSignOnCode } from '@/common/members/member'
import { sessions } from '@/common/members/sessions'
import { refusalText } from '@/common/refusals'
import { ask, GetResultState } from '@/common/request'
import { changeSettings, GetSettings } from '@/common/settings'
import { entryPage } from '@/routes'

/** The service's phone number and its clock. */
export function initBaseData() {
  void ask(GetServerPhone, {}).then((reply) => {
    changeSettings({ ServerPhone: GetResultState(reply) ? reply!.ServerPhone : deployment.servicePhone })
  })
  askServiceClock()
}

/** Of the web build inside WeChat. */
const weChatPlatId = '1033'

/**
 * Signs a user in whom a partner platform brings: with the code in the page's address, or one that DingTalk gives.
 * Without a code everything stays as it is. Whoever goes to another page meanwhile waits there for the same answer.
 * Rejects as `temporaryCodeLogin`.
 */
export async function singleSignOn() {
  const page = currentPage()!
  const run = sessions.signOn ??= { answer: signOn().finally(() => sessions.signOn = undefined) }
  run.page = page
  await run.answer.catch(refusal => beginAnew(refusal, page))
}

async function signOn() {
  // DingTalk gives a new code whenever it is asked.
  if (globalData.isSignedIn) return
  const parameter = (name: string) => GetQueryString(name) ?? ''
  const TmpAuthCode = parameter('TmpAuthCode')
  const ticket = parameter('ticket')
  const CorpId = parameter('corpid') || parameter('corpId')
  const code = TmpAuthCode || (CorpId ? await dingTalkCode(CorpId) : parameter('ekbCode') || ticket || parameter('code'))
  if (!code) return

  const EnterpriseId = TmpAuthCode && !ticket ? 0 : GetSettings().EnterpriseId ?? 0
  const login: CodeLogin = { TmpAuthCode: code, type: TmpAuthCode ? 3 : CorpId ? 5 : 0, CorpId }
  if (!login.type && EnterpriseId) Object.assign(login, { type: 4, EnterpriseId })
  if ((isSameId(configuredIds().plantId, weChatPlatId) && !EnterpriseId) || parameter('state') === 'feishu') login.type = 5
  if (parameter('idm') === '1') login.type = 7
  if (ticket && !inChannel('ticketIsCode', parameter('RefId'))) Object.assign(login, { type: 8, EnterpriseId })
  await temporaryCodeLogin(login)
  forgetSignOnCode()
  // Without a start page, nobody else asks for his edition.
  if (GetSettings().isLogin) void import('../signIn/start').then(({ loadEdition }) => loadEdition(), () => {})
}

/**
 * Without an answer, or DingTalk's code, a page would go on in the name of whoever was signed in before. It begins anew once the user has
 * read why; the start page does so by itself.
 */
async function beginAnew(refusal: unknown, page: OpenPage): Promise<never> {
  const isOpen = refusal === null || (refusal && isSpecialPlat() && GetSettings().isLogin)
  if (!isOpen || !pages.includes(page) || page.route === entryPage) throw refusal
  await inform(refusalText(refusal), '重新加载')
  if (pages.includes(page)) renew(page)
  throw undefined
}

const dingTalkCode = (corpId: string) => dingTalkAuthCode(corpId).catch(() => Promise.reject({ Msg: '钉钉授权没有成功，请重试' }))
