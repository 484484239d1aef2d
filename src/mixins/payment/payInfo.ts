import type { Query } from '@/kit/page'
import type { PayableKey, PayInfoRequest } from '@/common/endpoints/payment/pay'
import { GetSettings } from '@/common/settings'
import { useCommonStore } from '@/common/store/common'
import { payLinkOf } from '@/mixins/payment/payLink'
import { loadEdition } from '@/mixins/signIn/start'
import { weChatVisitor } from './weChatCode'

export function payableKey(SerialNo: string, query: Query): PayableKey {
  const { productType, CreateOrder = 'false', AdditionalValueAddedProductType } = query
  return {
    SerialNo,
    ProductType: productType ?? 0,
    AgentPlatId: useCommonStore().agentPlatId,
    ...(AdditionalValueAddedProductType === '1' && { AdditionalValueAddedProductType: 1 }),
    ...(['true', 'false'].includes(CreateOrder) && { CreateOrderPay: CreateOrder === 'true' }),
  }
}

/** A room that the travel service has recommended earns the recommendation's points. */
function recommendation({ RecommendRuleId, ScenarioValue }: Query) {
  const isSet = (value?: string) => !!value && Number(value) !== 0
  return isSet(RecommendRuleId) && isSet(ScenarioValue) ? { RecommendRuleId, ScenarioValue } : {}
}

async function weChatIdentity(query: Query) {
  const { WXCode } = payLinkOf(query)
  if (WXCode) return { WXCode, PlatId: '1032', RefId: '170' }
  return (await weChatVisitor()).openId ? { PlatId: '1090', RefId: '170' } : {}
}

export async function payInfoRequest(serialNo: string, query: Query): Promise<PayInfoRequest> {
  // Right after a change of enterprise the store may still name the former edition.
  if (GetSettings().isLogin && !await loadEdition()) throw null
  return {
    CreateOrderPay: false,
    ...payableKey(serialNo, query),
    Handle: 0,
    InvoiceId: 0,
    ScanType: Number(query.scanType) || 0,
    ...recommendation(query),
    ...await weChatIdentity(query),
  }
}
