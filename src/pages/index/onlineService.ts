import { phone } from '@/kit/phone'
import { type Query, withQuery } from '@/kit/query'
import { configuredIds, getCurrentWebsiteUrl } from '@/common/addresses'
import { GetPublicConfigValue } from '@/common/endpoints/app/config'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { useTemporaryStore } from '@/common/store/temporary'

/** The chat with the online service, which is told who asks and about what. */
export async function buildOnlineServiceUrl({ productType, orderNo, orderStatus, groupid, hotelInfo = '{}' }: Query): Promise<string> {
  const { agentPlatId } = useCommonStore()
  const { MemberInfo, platId, Version, RefId } = GetSettings()
  const { appKey, defaultGroupId } = await getChat(agentPlatId ? `_${agentPlatId}` : '')
  // In a browser the app already stands on its edition's site.
  return withQuery(`${phone.system ? getCurrentWebsiteUrl() : './'}hybrid/html/online_service.html`, {
    appKey,
    settingInfo: JSON.stringify({
      MemberId: MemberInfo?.MemberId,
      PlatId: platId,
      Version,
      isAgent: agentPlatId ? 0 : 1,
      RefId: RefId || configuredIds().refId || 0,
    }),
    productType,
    orderNo,
    orderStatus,
    groupid: groupid || defaultGroupId,
    hotelInfo,
    isApp: 1,
    agentPlatId,
  })
}

/** The edition's key to the chat, and the team that answers there unless a page names one; asked for once a run. */
async function getChat(edition: string) {
  const chat = useTemporaryStore()
  await Promise.all([
    chat.appKey || valueOf(`OnlineServiceDialogQiYuAppID${edition}`).then(chat.setAppkey),
    chat.defaultGroupId || valueOf(`CustomerServiceTeam${edition}`).then(chat.setDefaultGroupId, () => {}),
  ])
  return chat
}

async function valueOf(key: string) {
  const { Value = '' } = await $request({ apiName: GetPublicConfigValue, params: { key }, config: { notNeedAbort: true } })
  return Value
}
