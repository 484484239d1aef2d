import { reactive, toRefs } from 'vue'
import { usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import type { CancelReason } from '@/common/endpoints/hotel/order'
import { Toast } from '@/common/feedback'
import { useEntries } from '@/mixins/common/entries'
import { cancellationMixin } from '@/mixins/hotelAfterSales/cancellation'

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

  const { opening, send, leave } = cancellationMixin(SerialNo, isApplying)
  useEntries().keep(state, 'ReasonId', 'ReasonKey', 'reasonText', 'ContactName', 'ContactPhone')

  function checkReason({ ReasonId, ReasonKey }: CancelReason) {
    state.ReasonId = isSameId(ReasonId, state.ReasonId) ? undefined : ReasonId
    state.ReasonKey = ReasonKey
  }

  async function cancel() {
    const { ReasonId, ReasonKey, reasonText, ContactName, ContactPhone } = state
    const ReasonStr = ReasonKey === 'Other' ? reasonText : ''
    if (ReasonId === undefined) return Toast('请选择取消原因')
    if (isSameId(ReasonId, freeReasonId) && !ReasonStr) return Toast('请填写取消原因')
    if (ReasonKey === 'HotelConsent' && !ContactName) return Toast('请填写酒店联系人姓名')
    if (ReasonKey === 'HotelConsent' && !ContactPhone) return Toast('请填写酒店联系人电话')
    if (await send({ ReasonId, ReasonStr, ContactName, ContactPhone })) leave()
  }

  return reactive({ ...toRefs(state), ...opening, isApplying, hasPaidAhead: PayNode === '1', checkReason, cancel })
}
