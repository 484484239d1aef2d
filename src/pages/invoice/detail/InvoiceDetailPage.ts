import { computed, reactive } from 'vue'
import { navigateTo, onShow, usePage } from '@/kit/page'
import { awaitsPayment, GetCustomerInvoiceDetail } from '@/common/endpoints/invoices/invoices'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { amountFacts } from '@/mixins/invoices/paper'
import { invoiceFee } from '@/mixins/payment/paidOrder'

/** One request for a paper invoice. */
export function InvoiceDetailPage() {
  const { id = '' } = usePage().query
  const opening = openingMixin(async () => (await $request({ apiName: GetCustomerInvoiceDetail, params: { InvoiceId: id } })).Result)

  const amounts = computed(() => {
    const detail = opening.content.value
    return amountFacts(
      [detail?.HotelTotalPrice, detail?.HotelServicePrice],
      [detail?.FlightTotalPrice, detail?.FlightServicePrice],
      [detail?.CarTotalPrice, detail?.CarServicePrice],
      '￥',
    )
  })

  const canPay = computed(() => Number(opening.content.value?.Status[0]) === awaitsPayment)
  // It may have been paid meanwhile.
  onShow(() => canPay.value && opening.load())

  return reactive({
    ...opening,
    amounts,
    canPay,
    jumpOrder: () => navigateTo('/pages/invoice/containsOrder/containsOrder', { id }),
    pay: () => navigateTo('/pages/payment/pay/pay', { fromOrder: 1, serialNo: id, productType: invoiceFee }),
  })
}
