import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import type { ChatCustomer } from '@/common/endpoints/feedback/agents'
import { GetResultState, Post } from '../app'
import { getQueryString, recordIn } from '../query'

/** The chat's script, under the key that the travel service has for this edition: one in the address may be anybody's. */
export async function findWidgetScript(search: string) {
  const edition = getQueryString('agentPlatId', search)
  const key = `OnlineServiceDialogQiYuAppID${edition ? `_${edition}` : ''}`
  const reply = await Post(GetPublicConfigValue, { key }, { isSilent: true })
  if (!GetResultState(reply) || !reply?.Value) throw new Error('The edition has no chat')
  return withQuery(`${deployment.chatScriptUrl}${reply.Value}.js`, { sessionInvite: false, hidden: 1 })
}

/** What the chat service is told: who asks, about what, and which team is to answer. */
export function chatConfigOf(search: string) {
  const read = (name: string) => getQueryString(name, search) ?? ''
  const { MemberId, PlatId, Version, RefId } = recordIn<ChatCustomer>(read('settingInfo'))
  const productType = read('productType')
  const norvantVO: ChatCustomer = { MemberId, PlatId, Version, RefId, ProductType: productType, SearchOrderType: 0 }
  const currentInfo = { orderNo: read('orderNo'), orderStatus: read('orderStatus'), productType, ...recordIn(read('hotelInfo')) }
  const [robot, groupid = ''] = read('groupid').split(',')
  return {
    uid: MemberId,
    data: JSON.stringify(Object.entries({ norvantVO, currentInfo }).map(([key, value]) => ({ type: 'crm_param', key, value }))),
    ...read('groupid') && { robotShuntSwitch: Number(robot) || 0, groupid },
  }
}
