import { forgetParameter, leaveFor } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { getMemberTokenApi, type OfficialAccountVisitor } from '@/common/endpoints/signIn/officialAccount'
import { $request } from '@/common/request'
import { canUseWechatPay, isPersonalWechat } from '@/common/utils/StaticUtil'
import { weChatAuthorization } from '@/common/utils/weChatAuthorization'

const cacheKey = '_wx_gzh_'

/** `state` is what WeChat must hand back with its code; a link that somebody else made cannot know it. */
type Visitor = OfficialAccountVisitor & { state?: string }

export const weChatVisitor = async () => await $dataManager.getCacheData<Visitor>(cacheKey) ?? {}

/** The visitor with the code by which WeChat has led him back here; nothing while the page leaves to ask for one. */
async function visitorWithCode() {
  const { state: expected, ...visitor } = await weChatVisitor()
  const here = new URL(location.href)
  const { code, state } = Object.fromEntries(here.searchParams)
  here.searchParams.delete('code')
  here.searchParams.delete('state')
  if (!code || !expected || state !== expected) return void await authorize(visitor, here.href)

  // The start page would take it for a partner's sign-on.
  for (const name of ['code', 'state']) forgetParameter(name)
  return { ...visitor, code }
}

/** Inside WeChat its payment needs to know the visitor. */
export async function getWxCode() {
  if (!isPersonalWechat() || !canUseWechatPay()) return
  try {
    if ((await weChatVisitor()).openId) return
    await learnVisitor()
  }
  catch {
    // The other ways to pay work without it.
  }
}

/** Who the visitor of the official account is: he binds accounts there, and pays. False while the page leaves to ask WeChat for him. */
export async function learnVisitor(): Promise<boolean> {
  const visitor = await visitorWithCode()
  if (!visitor) return false
  const { data: { openId } } = await $request({ apiName: getMemberTokenApi, params: { code: visitor.code } })
  await $dataManager.setCacheData(cacheKey, { ...visitor, appId: deployment.weChatAppId, openId })
  return true
}

async function authorize(visitor: Visitor, redirect_uri: string) {
  const { state, address } = weChatAuthorization(redirect_uri)
  await $dataManager.setCacheData(cacheKey, { ...visitor, state })
  leaveFor(address)
}
