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
  // Named one by one: the customer's own device has written this record, and could slip in a coupon's amount.
  const { MemberId, PlatId, Version, SearchOrderType, RefId } = norvantVO
  const memberInfo = { MemberId, PlatId, Version, SearchOrderType, RefId }
  return {
    memberInfo,
    currentInfo,
    agent: read('StuffAccount'),
    authorisation: customer
      ? { Md5: read('md5'), AuthTime: read('authTime') }
      : { Md5: deployment.agentPanelDigest, AuthTime: deployment.agentPanelDigestTime },
    params: customer
      ? { ...memberInfo, ProductType: 0 }
      : { MemberId: '', PlatId: '1020', Version: '7.00.5', SearchOrderType: 0, RefId: 0, ProductType: 1 },
  }
}
export type Visit = ReturnType<typeof visitOf>
