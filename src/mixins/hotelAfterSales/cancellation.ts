import { navigateBack, redirectTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { type Cancellation, CancelHotelOrder, GetCancelPager } from '@/common/endpoints/hotel/order'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { afterSalesMixin } from '@/mixins/orders/afterSales'

/** What both pages do that cancel a hotel order. With `isApplying` the hotel has to agree. */
export function cancellationMixin(SerialNo: string, isApplying: boolean) {
  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetCancelPager, params: { SerialNo, IsFreeCancel: isApplying } })
    return { reasons: Data.CancelReason ?? [], ...Data.CancelInstruction }
  })
  useEntries().resumeWhen(() => opening.content.value)
  const { submit, tellNoReply } = afterSalesMixin(isApplying ? undefined : '取消成功')

  /** True when it is done and the page is still in front. */
  const send = (reason: Omit<Cancellation, 'SerialNo' | 'applyCancel'>) =>
    submit(() => $request({ apiName: CancelHotelOrder, params: { SerialNo, ...reason, applyCancel: isApplying } }))
      .catch(tellNoReply('没有收到结果，订单可能已取消，请查看订单'))

  function leave() {
    if (inChannel('orderAfterCancellation')) {
      redirectTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: SerialNo })
    }
    else navigateBack()
  }

  return { opening, send, leave }
}
