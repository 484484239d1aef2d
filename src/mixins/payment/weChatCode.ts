import { forgetParameter, leaveFor } from '@/kit/page'
import { $dataManager } from '@/common/dataManager'
import { getMemberTokenApi, type OfficialAccountVisitor } from '@/common/endpoints/signIn/officialAccount'
import { $request } from '@/common/request'
import { canUseWechatPay, isPersonalWechat } from '@/common/utils/StaticUtil'
import { weChatAuthorization } from '@/common/utils/weChatAuthorization'

const cacheKey = '_wx_gzh_'

/** `state` is what WeChat must hand back with its code; a link that somebody else made cannot know it. */
type Visitor = OfficialAccountVisitor & { state?: string }

export const weChatVisitor = async () => await $dataManager.getCacheData<Visitor>(cacheKey) ?? {}

/** Inside WeChat its payment needs to know the visitor. */
export async function getWxCode() {
  if (!isPersonalWechat() || !canUseWechatPay()) return
  try {
    const { state: expected, ...visitor } = await weChatVisitor()
    if (visitor.openId) return
    const here = new URL(location.href)
    const { code, state } = Object.fromEntries(here.searchParams)
    here.searchParams.delete('code')
    here.searchParams.delete('state')
    if (!code || !expected || state !== expected) return await authorize(visitor, here.href)

    // The start page would take it for a partner's sign-on.
    for (const name of ['code', 'state']) forgetParameter(name)
    const { data } = await $request({ apiName: getMemberTokenApi, params: { code } })
    await $dataManager.setCacheData(cacheKey, { ...visitor, code, openId: data.openId })
  }
  catch {
    // The other ways to pay work without it.
  }
}

async function authorize(visitor: Visitor, redirect_uri: string) {
  const { state, address } = weChatAuthorization(redirect_uri)
  await $dataManager.setCacheData(cacheKey, { ...visitor, state })
  leaveFor(address)
}
