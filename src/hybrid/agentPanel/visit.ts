import { deployment } from '@/common/deployment'
import type { ChatCustomer } from '@/common/endpoints/feedback/agents'
import { getQueryString, recordIn } from '../query'

/** What the customer asks about. */
export interface CurrentInfo {
  orderNo?: string
  productType?: string | number
  PriceGuaranteeFlag?: boolean
  hotelName?: string
  cityName?: string
  standardAmount?: string | number
}

/** The workbench encodes the customer twice. */
function decodedAgain(text: string) {
  try {
    return decodeURI(text)
  }
  catch {
    return text
  }
}

/** What the agents' workbench tells the panel in its address. */
export function visitOf(search: string) {
  const read = (name: string) => (getQueryString(name, search) ?? '').replace(/^undefined$/, '')
  const customer = read('qiyuCustomer')
  const { norvantVO = {}, currentInfo = {} } = recordIn<{ norvantVO: ChatCustomer, currentInfo: CurrentInfo }>(decodedAgain(customer))
  const { MemberId, PlatId, Version, SearchOrderType, RefId } = norvantVO
  const { agentPanelDigest: Md5, agentPanelDigestTime: AuthTime } = deployment
  return {
    memberInfo: norvantVO,
    currentInfo,
    agent: read('StuffAccount'),
    params: customer
      ? { MemberId, PlatId, Version, SearchOrderType, RefId, ProductType: 0, Md5: read('md5'), AuthTime: read('authTime') }
      : { MemberId: '', PlatId: '1020', Version: '7.00.5', SearchOrderType: 0, RefId: 0, ProductType: 1, Md5, AuthTime },
  }
}
export type Visit = ReturnType<typeof visitOf>
