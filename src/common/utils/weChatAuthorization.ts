import { withQuery } from '@/kit/query'
import { deployment } from '../deployment'

/** Where WeChat hands out a code for the visitor. `state` comes back with it, and proves that this browser has asked. */
export function weChatAuthorization(redirect_uri: string) {
  const state = crypto.getRandomValues(new Uint32Array(4)).join('')
  const query = { appid: deployment.weChatAppId, redirect_uri, response_type: 'code', scope: 'snsapi_base', state }
  return { state, address: `${withQuery(deployment.weChatAuthorizeUrl, query)}#wechat_redirect` }
}
