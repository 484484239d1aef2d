import { navigateBack, redirectTo } from '@/kit/page'
import { inChannel } from '@/common/channels'
import { type Cancellation, CancelHotelOrder, GetCancelPager } from '@/common/endpoints/hotel/order'
import { agrees } from '@/common/feedback'
import { $request } from '@/common/request'
import { useEntries } from '@/mixins/common/entries'
import { openingMixin } from '@/mixins/common/pageRequests'
import { afterSalesMixin, termsAtTap } from '@/mixins/orders/afterSales'

/** What both pages do that cancel a hotel order. With `isApplying` the hotel has to agree. */
export function cancellationMixin(SerialNo: string, isApplying: boolean) {
  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetCancelPager, params: { SerialNo, IsFreeCancel: isApplying } })
    return { reasons: Data.CancelReason ?? [], ...Data.CancelInstruction }
  })
  useEntries().resumeWhen(() => opening.content.value)
  const doneText = isApplying ? '申请已提交' : '取消成功'
  const { submit, tellNoReply } = afterSalesMixin(doneText)

  /** True when it is done and the page is still in front. */
  function send(reason: Omit<Cancellation, 'SerialNo' | 'applyCancel'>) {
    const terms = () => JSON.stringify(opening.content.value)
    const seen = terms()
    const isKept = async () => terms() === seen || agrees('取消说明已更新，是否继续取消？', '继续取消', '返回查看')
    const isStillWanted = termsAtTap({ what: '取消说明', act: '取消', read: opening.load, isKept })
    const params = { SerialNo, ...reason, applyCancel: isApplying }
    return submit(() => $request({ apiName: CancelHotelOrder, params }), { isStillWanted })
      .catch(tellNoReply(`没有收到结果，${isApplying ? '申请可能已提交' : '订单可能已取消'}，请查看订单`))
  }

  function leave() {
    if (inChannel('orderAfterCancellation')) {
      redirectTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: SerialNo })
    }
    else navigateBack()
  }

  return { opening, doneText, send, leave }
}
