import { withQuery } from '@/kit/query'
import { deployment } from '@/common/deployment'
import type { ChatCustomer } from '@/common/endpoints/feedback/agents'
import { getQueryString, recordIn } from '../query'

/** Nothing for a key that could lead to another script. */
export function widgetScriptOf(appKey: string | null) {
  if (appKey && /^[a-z\d]+$/i.test(appKey)) return withQuery(`${deployment.chatScriptUrl}${appKey}.js`, { sessionInvite: false, hidden: 1 })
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
