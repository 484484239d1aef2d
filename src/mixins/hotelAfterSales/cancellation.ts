import { navigateBack, redirectTo } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { type Cancellation, CancelHotelOrder, GetCancelPager } from '@/common/endpoints/hotel/order'
import { HideLoading, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'

/** What both pages do that cancel a hotel order. With `isApplying` the hotel has to agree. */
export function cancellationMixin(SerialNo: string, isApplying: boolean) {
  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetCancelPager, params: { SerialNo, IsFreeCancel: isApplying } })
    return { reasons: Data.CancelReason ?? [], ...Data.CancelInstruction }
  })
  const { submit } = submitMixin()

  /** True when it is done and the page is still in front. */
  async function send(reason: Omit<Cancellation, 'SerialNo' | 'applyCancel'>): Promise<boolean> {
    try {
      return await submit(() => $request({ apiName: CancelHotelOrder, params: { SerialNo, ...reason, applyCancel: isApplying } }))
    }
    catch (error) {
      if (error !== null) throw error
      HideLoading()
      Toast('没有收到结果，订单可能已取消，请查看订单')
      return false
    }
  }

  function leave() {
    if (GetSettings().RefId === deployment.dingTalkLiteRefId) {
      redirectTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: SerialNo })
    }
    else navigateBack()
  }

  return { opening, send, leave }
}
