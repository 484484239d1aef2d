import { computed, reactive } from 'vue'
import { currentPage, navigateTo, onHide, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { callPhone } from '@/common/app'
import type { HotelOrderInfo } from '@/common/endpoints/hotel/orderDetail'
import { Toast } from '@/common/feedback'
import { hotelCosts, shownCosts } from '@/components/orders/costs'
import { submitMixin } from '@/mixins/common/pageRequests'
import { hotelOrderMixin } from '@/mixins/orders/hotelOrder'
import { hotelAfterSalesButtons } from '@/mixins/orders/olderOrders'
import { hotelPriceMixin } from '@/mixins/orders/orderDetail2'
import type { ButtonTable } from '@/mixins/orders/orderPage'
import { hotelOrderLoading } from '@/mixins/orders/v1/hotelOrder1'
import { offersBookAgain, orderDetail1Mixin } from '@/mixins/orders/v1/orderDetail1'

/** A hotel order in the first generation. */
export function HotelOrderDetailPageV1() {
  const frame = usePage()
  const mayBookAgain = offersBookAgain()
  /** Until the user has gone on from here, the way back leads to his trips. */
  let isBack = true
  onHide(() => void (isBack &&= currentPage() === frame))

  const base = orderDetail1Mixin<HotelOrderInfo>({
    ...hotelOrderLoading(),
    onRefresh: (): unknown => orderPrice.load(),
    goesPlainlyBack: () => !isBack,
    payNodeOf: ({ PayNode }) => PayNode,
    buttons,
  })
  const { orderNo, resData, leaveFor } = base
  const { orderPrice } = hotelPriceMixin(() => ({ SerialNo: orderNo.value }))
  const waiting = submitMixin()
  const hotel = hotelOrderMixin(base, { openHelp: () => {}, bookAgain })

  function buttons(): ButtonTable {
    return {
      ...hotel.buttons,
      ...hotelAfterSalesButtons(leaveFor, () => resData.value?.PayNode),
      303: ({ Link }) => callPhone(Link),
      1000: bookAgain,
    }
  }

  function bookAgain(): void {
    if (!mayBookAgain || !resData.value?.HotelId) return
    const { HotelId, IsTravelBussiness, BasicInfo: { IsInternational = false } } = resData.value
    if (!hotel.prepareBooking(!!IsTravelBussiness, IsInternational)) return
    navigateTo('/pages/product3.0/hotel/detail/detail', { Hid: HotelId })
  }

  async function toCostDetail() {
    if (!orderPrice.value && !await waiting.submit(orderPrice.load)) return
    if (!orderPrice.value) return Toast(orderPrice.failure)
    shownCosts.give(hotelCosts(orderPrice.value), () => navigateTo('/components/hotel/costDetail'))
  }

  return reactive({
    ...base,
    isddIndex: !inChannel('alwaysPrivate'),
    isShared: computed(() => !!orderPrice.value?.SharePaymentInfos?.length),
    mayBookAgain,
    bookAgain,
    toCostDetail,
    ring: callPhone,
  })
}
