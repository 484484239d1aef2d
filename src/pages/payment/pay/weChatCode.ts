import { withQuery } from '@/kit/query'
import { $dataManager } from '@/common/dataManager'
import { deployment } from '@/common/deployment'
import { getMemberTokenApi, type OfficialAccountVisitor } from '@/common/endpoints/signIn/officialAccount'
import { $request } from '@/common/request'
import { canUseWechatPay, isPersonalWechat } from '@/common/utils/StaticUtil'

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

    const { data } = await $request({ apiName: getMemberTokenApi, params: { code } })
    await $dataManager.setCacheData(cacheKey, { ...visitor, code, openId: data.openId })
  }
  catch {
    // The other ways to pay work without it.
  }
}

async function authorize(visitor: Visitor, redirect_uri: string) {
  const state = crypto.getRandomValues(new Uint32Array(4)).join('')
  await $dataManager.setCacheData(cacheKey, { ...visitor, state })
  const query = { appid: deployment.weChatAppId, redirect_uri, response_type: 'code', scope: 'snsapi_base', state }
  location.replace(`${withQuery(deployment.weChatAuthorizeUrl, query)}#wechat_redirect`)
}
