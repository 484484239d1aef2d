import { computed, reactive } from 'vue'
import { navigateTo, usePage } from '@/kit/page'
import type { OrderInsurance } from '@/common/endpoints/orders/services'
import { useCommonStore } from '@/common/store/common'
import { openingMixin } from '@/mixins/common/pageRequests'
import { fetchFlightOrder, fetchTrainOrder } from '../olderOrders'

// The order's own page may be asking the same.
const products = {
  flight: {
    fetchOrder: fetchFlightOrder,
    note: (appName: string) => `如您购买了机票保险，在机票需要改期时，相关改期操作请在${appName}平台内完成，否则您所享受的机票保险权益将无效。`,
  },
  train: {
    fetchOrder: fetchTrainOrder,
    note: (appName: string) => `如您购买了火车票旅意险，在火车票需要改签时，相关改签操作请在${appName}平台内完成，否则您所享受的火车票保险权益将无效。`,
  },
}

const claimedOnline = 6

/** The policies that were bought with an order. */
export function insuranceDetailPage(product: keyof typeof products) {
  const { orderNo } = usePage().query
  const store = useCommonStore()
  const { fetchOrder, note } = products[product]
  const { content: insuranceData, ...opening } = openingMixin(async () => orderNo ? (await fetchOrder(orderNo)).InsuranceList ?? [] : [])

  return reactive({
    ...opening,
    insuranceData,
    note: computed(() => note(store.appName)),
    isClaimedOnline: ({ InsuranceType }: OrderInsurance) => InsuranceType === claimedOnline,
    claim: (url: string) => navigateTo('/pages/index/iframeWeb', { url }),
  })
}
