import { sendHttp } from '@/kit/http'
import { getLoadBalancingApiUrl } from '@/common/addresses'
import { commonUploadAddress, norvantMApiModule } from '@/common/endpoints/app/upload'
import { GetResultState, isAnswer, type NewReply } from '@/common/endpoint'
import { GetSettings } from '@/common/settings'

/** Puts a file into the service's store and gives its address; fails as `$request` does. */
export async function storeFile(file: File): Promise<string> {
  const { MemberInfo, platId = '', RefId = '' } = GetSettings()
  const form = new FormData()
  form.append('file', file)
  const reply = await sendHttp({
    url: getLoadBalancingApiUrl(norvantMApiModule, commonUploadAddress),
    method: 'POST',
    headers: { MemberId: MemberInfo?.MemberId ?? '', Token: MemberInfo?.Token ?? '', PlatId: platId, RefId },
    form,
    timeout: 60_000,
    isAnswer,
  }).reply.catch(() => null) as NewReply<string> | null
  if (!GetResultState(reply)) throw reply
  return reply!.data
}
