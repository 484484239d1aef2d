import { reactive, toRefs } from 'vue'
import { navigateBack, redirectTo, usePage } from '@/kit/page'
import { deployment } from '@/common/deployment'
import { CancelHotelOrder, type CancelReason, GetCancelPager } from '@/common/endpoints/hotel/order'
import { HideLoading, Toast } from '@/common/feedback'
import { $request } from '@/common/request'
import { GetSettings } from '@/common/settings'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'

const freeReasonId = 113

/** Cancels a hotel order, or applies for that where the hotel has to agree. */
export function OrderCancelPage() {
  const { SerialNo = '', PayNode, isapply } = usePage().query
  const isApplying = isapply === '1'
  const state = reactive({
    ReasonId: undefined as number | undefined,
    /** The key of the reason tapped last, even if that tap deselected it. It decides which further field is shown. */
    ReasonKey: '',
    reasonText: '',
    ContactName: '',
    ContactPhone: '',
  })

  const opening = openingMixin(async () => {
    const { Data } = await $request({ apiName: GetCancelPager, params: { SerialNo, IsFreeCancel: isApplying } })
    return { reasons: Data.CancelReason ?? [], ...Data.CancelInstruction }
  })

  function checkReason({ ReasonId, ReasonKey }: CancelReason) {
    state.ReasonId = ReasonId === state.ReasonId ? undefined : ReasonId
    state.ReasonKey = ReasonKey
  }

  const { submit } = submitMixin()
  async function cancel() {
    const { ReasonId, ReasonKey, reasonText, ContactName, ContactPhone } = state
    const ReasonStr = ReasonKey === 'Other' ? reasonText : ''
    if (ReasonId === undefined) return Toast('请选择取消原因')
    if (ReasonId === freeReasonId && !ReasonStr) return Toast('请填写取消原因')
    if (ReasonKey === 'HotelConsent' && !ContactName) return Toast('请填写酒店联系人姓名')
    if (ReasonKey === 'HotelConsent' && !ContactPhone) return Toast('请填写酒店联系人电话')

    const params = { SerialNo, ReasonId, ReasonStr, ContactName, ContactPhone, applyCancel: isApplying }
    try {
      if (await submit(() => $request({ apiName: CancelHotelOrder, params }))) leave()
    }
    catch (error) {
      if (error !== null) throw error
      HideLoading()
      Toast('没有收到结果，订单可能已取消，请查看订单')
    }
  }

  function leave() {
    if (GetSettings().RefId === deployment.dingTalkLiteRefId) {
      redirectTo('/pages/order/hotelOrderDetail/hotelOrderDetail', { orderNo: SerialNo })
    }
    else navigateBack()
  }

  return reactive({ ...toRefs(state), ...opening, isApplying, hasPaidAhead: PayNode === '1', checkReason, cancel })
}
