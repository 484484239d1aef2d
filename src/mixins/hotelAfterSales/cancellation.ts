import { navigateBack, pages, redirectTo, usePage } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { type Cancellation, CancelHotelOrder, GetCancelPager } from '@/common/endpoints/hotel/order'
import { agrees } from '@/common/feedback'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { afterSalesMixin } from '@/mixins/orders/afterSales'

/** What both pages do that cancel a hotel order. With `isApplying` the hotel has to agree. */
export function cancellationMixin(SerialNo: string, isApplying: boolean) {
  const page = usePage()
  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetCancelPager, params: { SerialNo, IsFreeCancel: isApplying } })
    return { reasons: Data.CancelReason ?? [], ...Data.CancelInstruction }
  })
  useEntries().resumeWhen(() => opening.content.value)
  const { submit, tellNoReply } = afterSalesMixin(isApplying ? undefined : '取消成功')

  /** The nearer the stay, the more a cancellation costs: the terms are read again before it is sent. */
  async function isStillWanted() {
    const terms = () => JSON.stringify(opening.content.value)
    const read = terms()
    // Where the service refuses, the cancellation itself tells why.
    await opening.load().catch(() => {})
    if (!pages.includes(page)) return false
    return terms() === read || await agrees('取消说明已更新，是否继续取消？', '继续取消', '返回查看')
  }

  /** True when it is done and the page is still in front. */
  const send = async (reason: Omit<Cancellation, 'SerialNo' | 'applyCancel'>) => await isStillWanted()
    && submit(() => $request({ apiName: CancelHotelOrder, params: { SerialNo, ...reason, applyCancel: isApplying } }))
      .catch(tellNoReply('没有收到结果，订单可能已取消，请查看订单'))

  function leave() {
    if (inChannel('orderAfterCancellation')) {
      redirectTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: SerialNo })
    }
    else navigateBack()
  }

  return { opening, send, leave }
}
